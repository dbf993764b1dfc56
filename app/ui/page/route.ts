import type { Route } from '../../platform/pages'

/** The window colours of the theme: behind the page, and past its ends when it is pulled. */
type Colours = 'blue' | 'grey' | 'violet' | 'pale' | 'invite' | 'service' | 'log' | 'report' | 'stock' | 'expo'
type PlainColours = 'activity' | 'community' | 'white' | 'global'

/** One row of the table of pages. */
export function page(
  path: string,
  title: string,
  colours: Colours | PlainColours,
  load: Route['load'],
  settings: Partial<Route> = {},
): Route {
  return { path, title, load, colours, ...settings }
}
