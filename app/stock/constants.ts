/** Where the host keeps the household's supplies. */
export const API_ENDPOINTS = {
  GET_ALL_ITEMS: '/item_inv_pro/get_all_item_inv',
  INSERT_ITEM_INV: '/item_inv_pro/insert_item_inv',
  UPDATE_ITEM: '/item_inv_pro/update_item',
  UPLOAD_FILE: '/item_inv_pro/upload_file',
  DEL_ITEM_INV: '/item_inv_pro/del_item_inv',
  START_USE_ITEMS: '/item_inv_pro/start_use_items',
  GET_USING_ITEMS: '/item_inv_pro/get_start_using_items',
  GET_USINGS_OF_ITEMID: '/item_inv_pro/get_usings_of_itemid',
  USE_OVER: '/item_inv_pro/use_over',
  GET_USING_OVER_ITEMS: '/item_inv_pro/get_using_over_items',
  USE_ITEMS: '/item_inv_pro/use_items',
  GET_MONTHLY_USEING_OVER_ITEMS: '/item_inv_pro/monthly_using_over_items',
  GET_MONTHLY_USEING_OVER_STAT: '/item_inv_pro/monthly_using_over_stat',
  GET_MONTHLY_COST: '/item_inv_pro/get_monthly_cost_msg',
  GET_DAILY_COST: '/item_inv_pro/get_daily_cost_msg',
  SCAN_BARCODE: '/item_inv_pro/scan_bar_code',
  AGENT_AUTO_CLASS: '/item_inv_pro/agent_autoclass_v2',
  PARSE_PIC2ITEM: '/voveruzore_cat/parse_pic2item',
} as const

/**
 * These four addresses stand a second time as literals in the list of routes, and both places must
 * agree to the letter. `openItemForm` and `openItem` build their links from the first two, so a
 * change on one side alone would send them to an address that isn't listed.
 */
export const ITEM_ADD_PAGE = '/package_vip/inventory-system/pages/item-add'
/**
 * The page is told which item to show by the `id` that `openItem` puts into the query.
 */
export const ITEM_EDIT_PAGE = '/package_vip/inventory-system/pages/item-edit'
export const ITEM_SCAN_PAGE = '/package_vip/inventory-system/pages/item-scan'
export const ITEM_PHOTO_PAGE = '/package_vip/inventory-system/pages/item-photo'

/**
 * `as const` keeps the type at exactly 200 and not any number, so comparing with it can narrow a
 * type.
 */
export const API_CODES = { SUCCESS: 200 } as const

export const EVENTS = { SEARCH_PERFORMED: 'search_performed', FILTER_APPLIED: 'filter_applied' } as const

/** Says in a picker without supplies where they come from. */
export const INVENTORY_ITEM_CATEGORY_SOURCE_HINT = '可到囤货中添加物品或直接在上方输入'
