import type { uploads } from '../../api/uploads'
import type { Handlers } from '../core/context'

export const uploadHandlers: Handlers<typeof uploads> = {
  async '/daily_data/upload_file'(_, { files, keep, address }) {
    return { cdn_url_list: [address(await keep('photos', files[0]!.path))] }
  },

  '/upload/upload_pic'({ files }, { uploads, origin, user }) {
    const [name, size] = Object.entries(files)[0]!
    return {
      upload_presign_result: {
        [name]: { presign_url: origin + uploads.forPicture(user.accountId, size), headers: {} },
      },
    }
  },
  '/upload/upload_video/init'({ file_size, file_name, ppj }, { uploads, origin, user }) {
    const { id, partSize, addresses } = uploads.forVideo(user.accountId, file_size, ppj)
    return {
      upload_presign_result: {
        upload_id: id,
        object_name: file_name,
        part_size: partSize,
        presign_list: addresses.map((address, index) => ({
          part_number: index + 1,
          part_url: origin + address,
          part_headers: {},
        })),
      },
    }
  },
  async '/upload/upload_video/complete'({ upload_id, upload_parts }, { uploads, user, address }) {
    return { cdn_url: address(await uploads.join(user.accountId, upload_id, upload_parts)) }
  },
}
