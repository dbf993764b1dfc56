/** A browser asks by itself whether a page may notify. Nothing: it can't, as in a tab on an iPhone. Only in answer to a tap. */
export const askBrowserToNotify = async () =>
  typeof Notification === 'undefined' ? undefined : (await Notification.requestPermission()) === 'granted'
