/** A browser asks by itself whether a page may notify. False: it may not, or can't. Only in answer to a tap. */
export const askBrowserToNotify = async () =>
  typeof Notification !== 'undefined' && (await Notification.requestPermission()) === 'granted'
