import { endpoint } from './endpoint'

/** Files that the host keeps. */
export const uploads = {
  '/daily_data/upload_file': endpoint({}, { file: 'images', family: true }).replies<{ cdn_url_list: string[] }>(),
}
