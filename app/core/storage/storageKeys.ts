import { storage, type StoredValues } from '../../platform/storage'

/**
 * Every key under which the app stores something. All clean-ups follow this table and nothing else.
 *
 * Whose it is:
 * - device: whoever signs in finds it there
 * - person: belongs to the person who signed in
 * - open: describes the account that is open now without naming it; it goes when another opens, a family's too
 *
 * What it is: a cache comes again from the host, so any clean-up of its owner's things may drop it. The user's own
 * exists only here and goes only with its owner.
 */
export interface StoredKey {
  whose: 'device' | 'person' | 'open'
  what: 'cache' | 'own'
}

type Row = [whose: StoredKey['whose'], what: StoredKey['what'], writer: string]

/**
 * A star stands for whatever follows: a credential, a pet, a day. The longest match counts. A key that was declared and
 * has no row here doesn't compile.
 */
// prettier-ignore
const table: Record<keyof StoredValues, Row> & Record<string, Row> = {
  // Who is signed in
  userid: ['person', 'own', 'core/session'],
  account_opened: ['person', 'own', 'core/session'],
  mainAccountToken: ['person', 'own', 'core/session'],
  familyContext: ['person', 'own', 'core/session'],
  familySwitchPendingRefresh: ['person', 'own', 'core/session'],
  pet_before_visit: ['person', 'own', 'core/session'],
  'user_has_pwd_*': ['person', 'own', 'core/session'],
  // Part of being signed in, and shown without a network.
  userInfo: ['person', 'own', 'core/session'],
  avatarUrl: ['person', 'cache', 'me'],
  daily_active_last_call_date: ['person', 'own', 'core/start'],

  // The device and how the app came onto it
  account: ['device', 'own', 'account'],
  areaCode: ['device', 'own', 'core/session'],
  last_revision: ['device', 'own', 'core/writing'],
  lazyMode: ['device', 'own', 'core/unused'],
  app_force_update_lock_v1: ['device', 'cache', 'core/start'],
  pending_invite_code: ['device', 'own', 'account'],
  'pending_sms_code_*': ['device', 'own', 'account'],
  pending_feed_id: ['device', 'own', 'community'],
  community_entered: ['device', 'own', 'community'],
  'pending_*': ['device', 'own', 'account, community'],
  pending_channel_code: ['device', 'own', 'account'],
  pending_tencent_click_id: ['device', 'own', 'account'],
  'channel_review_done_*': ['person', 'own', 'account'],
  tmp_wxmini_token: ['device', 'own', 'account'],
  tmp_wxmini_token_at_ms: ['device', 'own', 'account'],
  sharetrace_install_fetched: ['device', 'own', 'account'],
  sharetrace_install_poll_done: ['device', 'own', 'account'],
  in_app_review_gate_v1: ['device', 'own', 'core'],
  privacy_consent_v1: ['device', 'own', 'account'],
  push_client_id: ['device', 'own', 'core/push'],
  pending_push_token: ['device', 'own', 'core/push'],
  push_permission_user_denied: ['device', 'own', 'core/push'],
  pending_page: ['device', 'own', 'core/start'],

  // When each picture that lies on the device was shown last
  image_cache_access: ['person', 'cache', 'core'],

  // Option lists, the same for everyone
  'basic_*': ['device', 'cache', 'core/options'],
  'cdn_*': ['device', 'cache', 'core/options'],

  // Pets
  petId: ['open', 'own', 'pets'],
  petName: ['open', 'own', 'pets'],
  petGender: ['open', 'own', 'pets'],
  petCanlay: ['open', 'own', 'pets'],
  petWeight: ['open', 'own', 'pets'],
  selected_petid: ['open', 'own', 'home'],
  selected_date: ['open', 'own', 'home'],
  petList: ['open', 'cache', 'pets'],
  'pet_*': ['open', 'cache', 'pets'],
  'pet_avatar_msg_*': ['person', 'own', 'pets'],
  'pet_list_*': ['person', 'cache', 'core/storage'],
  'pet_basic_info_*': ['person', 'cache', 'core/storage'],
  'newbie_guide_*': ['person', 'own', 'home'],
  'newbie_guide_v1_*': ['person', 'own', 'home'],
  'unread_mails_*': ['person', 'cache', 'gifts'],

  // Diary
  'record_*': ['person', 'cache', 'diary'],
  record_view_mode: ['device', 'own', 'diary'],
  'unsaved_form_*': ['person', 'own', 'core/writing'],
  'history_records_*': ['open', 'cache', 'diary'],
  'calendar_marks_*': ['open', 'cache', 'diary'],
  'device_status*': ['person', 'cache', 'diary'],
  'daily_data*': ['person', 'cache', 'diary'],

  // Stock
  'inventory_*': ['open', 'cache', 'stock'],
  inventory_items_cache: ['open', 'cache', 'stock'],
  inventory_item_version: ['open', 'cache', 'stock'],
  inventory_version_timestamp: ['open', 'cache', 'stock'],
  inventory_browsing_position: ['open', 'cache', 'stock'],
  inventory_remind_days_first_hint_shown: ['device', 'own', 'stock'],
  auto_class_enabled: ['person', 'own', 'stock'],
  'gacha_*': ['open', 'own', 'draw'],

  // Assistant
  'doctorCat*': ['person', 'cache', 'assistant'],
  doctorCatStorageSaved: ['person', 'cache', 'stock'],
  doctorCatInventorySavedBatchId: ['person', 'cache', 'stock'],
  pendingOpenDoctorCat: ['person', 'own', 'core'],
  pendingOpenDoctorCatConsultation: ['person', 'own', 'core'],
  'doctor_cat_*': ['person', 'cache', 'assistant'],
  doctor_cat_tags: ['open', 'cache', 'assistant'],
  doctor_cat_askcount: ['open', 'cache', 'assistant'],
  doctorCatHistory: ['open', 'cache', 'assistant'],
  doctorCatParseHistory: ['open', 'cache', 'assistant'],
  askCount: ['open', 'cache', 'assistant'],
  askCountDate: ['open', 'cache', 'assistant'],
  doctorCatSettings: ['person', 'own', 'assistant'],
  doctorCatRagMode: ['person', 'own', 'assistant'],
  doctorCatWelcomeMessage: ['person', 'own', 'assistant'],
  'doctorCatLedgerChat_*': ['person', 'own', 'assistant'],

  // Everything else
  'ledger_class_names_cache_*': ['person', 'cache', 'ledger'],
  'remind_completed_v1_*': ['person', 'own', 'reminders'],
  'remind_untold_v1_*': ['person', 'own', 'reminders'],
  'remind_overdue_seen_ymd_v1_*': ['person', 'own', 'reminders'],
  'remind_overdue_badge_v1_*': ['person', 'cache', 'reminders'],
  remind_task_support_guide_shown_v1: ['device', 'own', 'reminders'],
  'family_list_*': ['person', 'cache', 'family'],
  'family_msgs_*': ['person', 'cache', 'family'],
  'family_members_*': ['person', 'cache', 'family'],
  app_settings: ['person', 'own', 'me'],
  cartList: ['person', 'own', 'gifts'],
  item_remind_status_cache: ['person', 'own', 'me'],
  'user_msg_edit_*': ['person', 'cache', 'me'],
  'task_list_*': ['person', 'cache', 'me'],
  address_list_cache: ['person', 'cache', 'gifts'],
  'yachong_expo_*': ['person', 'own', 'expo'],
  dm_v1_checkpoint: ['person', 'cache', 'community'],
  dm_v1_sessions: ['person', 'cache', 'community'],
  'dm_v1_messages_*': ['person', 'cache', 'community'],
  dm_v1_notify: ['person', 'cache', 'community'],
  dm_v1_notify_seen_ts: ['person', 'own', 'community'],
  community_unique_random_id: ['person', 'cache', 'community'],
  community_comment_liked_v1: ['person', 'own', 'community'],
  'discover_*': ['person', 'cache', 'community'],
  'discover_feeds_*': ['person', 'cache', 'community'],
  'discover_activity_list_item_*': ['person', 'cache', 'community'],
  im_user_phone_number: ['device', 'own', 'core/session'],
  // Kept apart by phone number. What lies under "unknown" has no other owner than whoever is signed in.
  'im_conversations_*': ['device', 'own', 'support'],
  im_conversations_unknown: ['person', 'own', 'support'],
  'im_messages_*': ['device', 'own', 'support'],
  'im_messages_unknown_*': ['person', 'own', 'support'],
  'im_read_status_*': ['device', 'own', 'support'],
  'im_read_status_unknown_*': ['person', 'own', 'support'],
  'im_offline_messages_*': ['device', 'own', 'support'],
  'im_offline_messages_unknown_*': ['person', 'own', 'support'],
  'im_last_sync_checkpoint_*': ['device', 'own', 'support'],
  im_last_sync_checkpoint_unknown: ['person', 'own', 'support'],
  im_debug_config: ['device', 'own', 'support'],
}

export function storedKey(key: string): StoredKey {
  let found = ''
  for (const name of Object.keys(table)) {
    const fits = name.endsWith('*') ? key.startsWith(name.slice(0, -1)) : key === name
    if (fits && name.length > found.length) found = name
  }
  // What nobody named is taken for the user's own.
  const [whose, what] = table[found] ?? ['person', 'own']
  return { whose, what }
}

export const keysOf = (picks: (stored: StoredKey) => boolean) => storage.keys().filter(key => picks(storedKey(key)))

/** What comes again from the host, except what every account shares. */
export const accountCaches = () => keysOf(({ whose, what }) => what === 'cache' && whose !== 'device')
/** What the account that is open now leaves behind for the next one. */
export const openAccountKeys = () => keysOf(({ whose }) => whose === 'open')
/** All that a person leaves on the device. */
export const personalKeys = () => keysOf(({ whose }) => whose !== 'device')
