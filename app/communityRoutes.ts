import type { Route } from './platform/pages'
import { page } from './ui/page/route'

/** The community's pages. They open in the app and in the frame of its web page, each with a session of its own. */
// prettier-ignore
export const communityRoutes: Route[] = [
  page('/package_discover/pages/discover/index', '社区', 'grey', () => import('./community/discover/DiscoverPage.vue')),
  page('/package_discover/pages/discover/activity-list', '活动', 'grey', () => import('./community/discover/ActivityListPage.vue')),
  page('/package_discover/pages/discover/activity-detail', '活动详情', 'activity', () => import('./community/discover/ActivityDetailPage.vue')),
  page('/package_discover/pages/discover/feed', '动态', 'community', () => import('./community/feeds/FeedListPage.vue'), { pullDown: true }),
  page('/package_discover/pages/discover/feed-detail', '动态详情', 'community', () => import('./community/feeds/FeedDetailPage.vue')),
  page('/package_discover/pages/discover/feed-publish', '发布', 'community', () => import('./community/publish/PublishPage.vue')),
  page('/package_discover/pages/discover/user-profile', '主页', 'community', () => import('./community/people/ProfilePage.vue')),
  page('/package_discover/pages/discover/user-relation', '关注', 'community', () => import('./community/people/RelationPage.vue')),
  page('/package_discover/pages/discover/message', '消息', 'community', () => import('./community/messages/MessagePage.vue'), { pullDown: true }),
  page('/package_discover/pages/discover/chat', '私信', 'community', () => import('./community/messages/ChatPage.vue')),
]
