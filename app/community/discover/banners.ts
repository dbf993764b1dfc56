import type { CommunityActivity, StatusLabel } from './activity'

/** A picture that turns by itself at the top of the page. */
export interface Banner {
  id: string
  title: string
  imageUrl: string
  /** Its ground without a picture. */
  theme: 'purple' | 'pink' | 'blue'
  linkType: 'activity' | 'activity_list' | 'url' | 'none'
  advId: string
  url: string
  statusLabel?: StatusLabel
  ctaLabel: string
  activity?: CommunityActivity
}

const banner = (id: number, title: string, theme: Banner['theme'], linkType: Banner['linkType'], imageUrl = '') => ({
  id: `banner-${id}`,
  title,
  imageUrl,
  theme,
  linkType,
  advId: '',
  url: '',
  ctaLabel: '立即查看',
})

/** For a day without activities, or without a network. */
export const DISCOVER_BANNERS: readonly Banner[] = [
  banner(1, '锐评先锋第一期', 'purple', 'activity_list', '/static/appimages/event/page1.jpg'),
  banner(2, '亚宠展集章活动', 'pink', 'activity', '/static/appimages/event/page2.jpg'),
  banner(3, 'Tabiro养宠公开课', 'blue', 'activity_list'),
]
export const fetchBanners = async () => DISCOVER_BANNERS

export const bannerOf = (activity: CommunityActivity): Banner => ({
  id: `activity-${activity.advId}`,
  title: activity.title,
  imageUrl: activity.coverImage,
  theme: 'purple',
  linkType: 'activity',
  advId: activity.advId,
  url: '',
  statusLabel: activity.statusLabel,
  ctaLabel: activity.statusLabel === '报名中' ? '立即报名' : '立即查看',
  activity,
})
