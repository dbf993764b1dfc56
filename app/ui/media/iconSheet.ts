const action = (name: string) => `appimages/index/${name}.index.png`
const tab = (name: string) => [`images/tabbar/${name}.circle.png`, `images/tabbar/${name}.circle.purple.png`]

/** The icons that stand there as soon as home does, in the order in which they lie side by side in one picture. */
export const iconSheet = [
  ...['alert', 'account', 'ai.doctor', 'addfriend', 'family', 'lottery', 'feed'].map(action),
  ...['square.and.pencil', 'calendar', 'shippingbox', 'person'].flatMap(tab),
  'images/tabbar/white_cat_head.png',
]

/** What an `img` needs to show an icon. Those of the sheet are one request together; each of their own would cost more. */
export function iconAt(address = '') {
  const place = iconSheet.indexOf(address.replace('/static/', ''))
  if (place < 0) return { src: address }
  const objectPosition = `${(100 * place) / (iconSheet.length - 1)}%`
  return { src: '/static/images/tabbar/home.png', style: { objectFit: 'cover', objectPosition } as const }
}
