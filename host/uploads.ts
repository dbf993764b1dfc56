import type { uploads } from '../api/uploads'
import type { Handlers } from './context'

export const uploadHandlers: Handlers<typeof uploads> = {
  async '/daily_data/upload_file'(_, { files, keep, address }) {
    return { cdn_url_list: [address(await keep('photos', files[0]!.path))] }
  },
}
