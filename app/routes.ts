/*
 * Builds the one list of pages by passing each address to `page` with its title, a colour name, a
 * loader and options, and spreads the community's pages in at the end. Most loaders are functions
 * around `import()`, so a page's code is fetched when its loader is called and not when this list
 * is made. The login page is imported outright, and its loader only wraps it as `{ default: … }`,
 * the shape that an imported module has, so that callers needn't tell the two apart. One component
 * may serve several addresses, as the address form does for adding and editing.
 */
import LoginPage from './account/LoginPage.vue'
import { communityRoutes } from './communityRoutes'
import { loadMeTab } from './me/loadMeTab'
import type { Route } from './platform/pages'
import { page } from './ui/page/route'

/** Comes with the app itself: it is the first thing that a newcomer waits for. */
const login: Route['load'] = async () => ({ default: LoginPage })
const unbuilt: Route['load'] = () => import('./ui/page/UnbuiltPage.vue')

/**
 * Every page of the app and its address. Links, push messages and other pages rely on the addresses: they never change,
 * wherever the page's file lies.
 */
// prettier-ignore
export const routes: Route[] = [
  page('/pages/tabbar-container/tabbar-container', 'Tabiro', 'grey', () => import('./home/TabbarPage.vue'), { quit: true }),
  page('/pages/login/login', '登录', 'violet', login, { lightStatus: true }),
  page('/pages/login/wxmini-bind-phone', '绑定手机号', 'violet', () => import('./account/wechat/BindPhonePage.vue'), { lightStatus: true }),
  page('/pages/mailbox/mailbox', '邮箱', 'grey', () => import('./gifts/mailbox/MailboxPage.vue')),
  page('/pages/test/vn-picker-test', 'vn-picker-native 测试', 'grey', () => import('./ui/gallery/GalleryPage.vue')),
  page('/pages/resetPwd/resetPwd', '重置密码', 'blue', () => import('./account/ResetPasswordPage.vue'), { lightStatus: true }),
  page('/pages/index/index', '首页', 'blue', () => import('./home/HomeTab.vue'), { lightStatus: true }),
  page('/pages/center/center', '个人中心', 'blue', loadMeTab, { lightStatus: true }),
  page('/pages/messages/messages', '消息', 'grey', () => import('./support/MessagesPage.vue'), { lightStatus: true, pullDown: true, bounce: true }),
  page('/pages/pet-create/pet-create', '新建宠物档案', 'pale', () => import('./pets/PetFormPage.vue'), { lightStatus: true }),
  page('/pages/pet-manage/pet-manage', '宠物管理', 'pale', () => import('./pets/PetManagePage.vue'), { lightStatus: true }),
  page('/pages/settings/settings', '我的设置', 'blue', () => import('./me/settings/SettingsPage.vue'), { lightStatus: true }),
  page('/pages/notification-settings/notification-settings', '通知管理', 'blue', () => import('./me/settings/NotificationPage.vue'), { lightStatus: true }),
  page('/pages/doctor-cat-settings/doctor-cat-settings', 'zor设置', 'grey', () => import('./me/settings/PersonaPage.vue')),
  page('/pages/address/address-list', '收货地址', 'blue', () => import('./gifts/addresses/AddressListPage.vue'), { lightStatus: true }),
  page('/pages/redeem-gifts/redeem-gifts', '兑换礼品', 'blue', () => import('./gifts/orders/GiftsPage.vue'), { lightStatus: true }),
  page('/pages/redeem-invite/redeem-invite', '邀请有奖', 'invite', () => import('./me/invite/InvitePage.vue'), { lightStatus: true }),
  page('/pages/special-offers/special-offers', '特价信息', 'blue', () => import('./me/offers/OffersPage.vue'), { lightStatus: true, pullDown: true }),
  page('/pages/redeem-gifts/redeem-order-detail', '订单详情', 'blue', () => import('./gifts/orders/OrderPage.vue'), { lightStatus: true }),
  page('/pages/address/address-add', '新增地址', 'blue', () => import('./gifts/addresses/AddressFormPage.vue'), { lightStatus: true }),
  page('/pages/address/address-edit', '编辑地址', 'blue', () => import('./gifts/addresses/AddressFormPage.vue'), { lightStatus: true }),
  page('/pages/customer-service/customer-service', '客户服务', 'service', () => import('./support/CustomerServicePage.vue'), { lightStatus: true }),
  page('/pages/task/task', '任务中心', 'blue', () => import('./me/tasks/TaskPage.vue'), { lightStatus: true }),
  page('/pages/common/webview/webview', '', 'global', () => import('./me/web/WebviewPage.vue'), { plainBar: true }),
  page('/pages/common/webview/webview-community', '社区', 'white', () => import('./community/web/CommunityWebPage.vue'), { swipeBack: false }),
  page('/pages/common/policy/policy', '', 'global', () => import('./account/PolicyPage.vue'), { plainBar: true }),
  page('/package_daily_data/record-daily/index', '日常记录', 'log', () => import('./diary/log/LogTab.vue'), { lightStatus: true }),
  page('/package_daily_data/record-daily/pages/record-embed', '日志', 'grey', () => import('./home/RecordEmbedPage.vue'), { lightStatus: true }),
  page('/package_daily_data/record-edit/record-edit', '编辑记录', 'log', () => import('./diary/editor/RecordEditPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/eat/eat', '饮食记录', 'blue', () => import('./diary/forms/MealPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/drink/drink', '饮水记录', 'blue', () => import('./diary/forms/DrinkPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/use-medication/use-medication', '用药记录', 'blue', () => import('./diary/forms/MedicationPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/vaccinum/vaccinum', '疫苗记录', 'blue', () => import('./diary/forms/VaccinePage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/to-hospital/to-hospital', '就医记录', 'blue', () => import('./diary/forms/VisitPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/quchong/quchong', '驱虫记录', 'blue', () => import('./diary/forms/DewormingPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/playplay/playplay', '玩乐记录', 'blue', () => import('./diary/forms/PlayPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/supplement/supplement', '营养补充', 'blue', () => import('./diary/forms/SupplementPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/weight/weight', '体重', 'blue', () => import('./diary/weight/WeightPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/pee-poo/pee-poo', '尿便日记', 'blue', () => import('./diary/forms/ExcretionPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/cleaning-care/cleaning-care', '洗护记录', 'blue', () => import('./diary/forms/GroomingPage.vue'), { lightStatus: true }),
  page('/package_daily_data_forms/cleaning-disinf/cleaning-disinf', '清洁记录', 'blue', () => import('./diary/forms/CleaningPage.vue'), { lightStatus: true }),
  page('/package_vip/pet-paper/index', '宠物档案', 'report', () => import('./reports/ReportPage.vue'), { lightStatus: true, swipeBack: false }),
  page('/package_vip/cost-msg/cost-msg', '消费信息', 'blue', () => import('./stock/costs/CostPage.vue'), { lightStatus: true }),
  page('/package_vip/inventory-system/index', '库存管理系统', 'blue', () => import('./home/InventoryRedirectPage.vue'), { lightStatus: true }),
  page('/package_vip/health-plan/health-plan', '健康计划', 'blue', () => import('./reports/plans/HealthPlanPage.vue'), { lightStatus: true }),
  page('/package_vip/health-care/health-care', '健康护理', 'blue', () => import('./reports/plans/HealthCarePage.vue'), { lightStatus: true }),
  page('/package_vip/inventory-system/pages/inventory-embed', '囤货', 'grey', () => import('./home/InventoryEmbedPage.vue'), { lightStatus: true }),
  page('/package_vip/inventory-system/pages/item-add', '添加物品', 'stock', () => import('./stock/form/ItemAddPage.vue'), { lightStatus: true }),
  page('/package_vip/inventory-system/pages/item-scan', '扫码录入', 'stock', () => import('./stock/form/ItemScanPage.vue'), { lightStatus: true }),
  page('/package_vip/inventory-system/pages/item-photo', '拍照录入', 'stock', () => import('./stock/form/ItemPhotoPage.vue'), { lightStatus: true }),
  page('/package_vip/inventory-system/pages/item-edit', '编辑物品', 'stock', () => import('./stock/form/ItemEditPage.vue'), { lightStatus: true }),
  page('/package_vip/food-gacha/pages/index', '今天吃什么', 'stock', () => import('./draw/FoodGachaPage.vue'), { lightStatus: true }),
  page('/package_vip/yachong-expo/pages/index', '亚宠展集章活动', 'expo', () => import('./expo/ExpoPage.vue'), { lightStatus: true }),
  page('/package_accounting/pages/accounting/accounting', '记账本', 'blue', () => import('./ledger/AccountingPage.vue'), { lightStatus: true }),
  page('/package_accounting/pages/vuzurezo/vuzurezo', 'zav', 'blue', () => import('./help/HelpPage.vue'), { lightStatus: true }),
  page('/package_accounting/pages/vuzurezo/feedback', '提交反馈', 'blue', () => import('./help/FeedbackPage.vue'), { lightStatus: true }),
  page('/package_accounting/pages/vuzurezo/tickets', '我的工单', 'blue', () => import('./help/TicketsPage.vue'), { lightStatus: true }),
  page('/package_accounting/pages/vuzurezo/help', '帮助中心', 'blue', () => import('./help/GuidePage.vue'), { lightStatus: true }),
  page('/package_reminder/pages/remind-list/remind-list', '提醒', 'blue', () => import('./reminders/RemindListPage.vue'), { lightStatus: true }),
  page('/package_reminder/pages/remind-edit/remind-edit', '编辑提醒', 'blue', () => import('./reminders/RemindEditPage.vue'), { lightStatus: true }),
  page('/package_family/pages/family-list/family-list', '家庭', 'global', () => import('./family/FamilyListPage.vue')),
  page('/package_family/pages/family-members/family-members', '家庭成员', 'global', () => import('./family/FamilyMembersPage.vue')),
  page('/package_family/pages/family-messages/family-messages', '家庭消息', 'global', () => import('./family/FamilyMessagesPage.vue')),
  ...communityRoutes,
]
