/** What the app is to a phone. `versionCode` grows with every release; the host may demand a newer one. */
export const appIdentity = {
  name: 'Tabiro',
  description: '宠物管理应用，提供宠物日常记录、商城购物、健康管理等功能',
  versionName: '2.11',
  versionCode: 299,
}
