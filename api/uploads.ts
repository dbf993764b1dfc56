import { z } from 'zod'
import { endpoint } from './endpoint'

/** What an upload is for. */
const ppj = z.string().min(1).max(50)
const Bytes = z.int().min(1, '文件是空的')
/** Chosen by the sender. Its extension alone tells little: the host looks into the file. */
const FileName = z.string().min(1).max(100)

/** Where one request puts its bytes, and what it has to say beside them. */
interface Place {
  presign_url: string
  headers: Record<string, string>
}

/** Files that the host keeps. */
export const uploads = {
  '/daily_data/upload_file': endpoint({}, { file: 'images', family: true }).replies<{ cdn_url_list: string[] }>(),

  /** `files` holds the size in bytes by name, of one picture. A PUT to its place answers `cdn_url`. */
  '/upload/upload_pic': endpoint(
    {
      files: z.record(FileName, Bytes).refine(files => Object.keys(files).length === 1, '每次只能上传一张图片'),
      ppj,
    },
    { family: true },
  ).replies<{ upload_presign_result: Record<string, Place> }>(),

  /** A video goes up in parts: each is PUT to its place, whose answer has an `ETag`. */
  '/upload/upload_video/init': endpoint({ file_size: Bytes, file_name: FileName, ppj }, { family: true }).replies<{
    upload_presign_result: {
      upload_id: string
      object_name: string
      /** All parts are as long as this, but the last. */
      part_size: number
      presign_list: { part_number: number; part_url: string; part_headers: Record<string, string> }[]
    }
  }>(),
  /** Puts the parts together. Said twice, because an answer got lost, it answers the same. */
  '/upload/upload_video/complete': endpoint(
    {
      object_name: z.string().max(200),
      upload_id: z.string().max(100),
      upload_parts: z.array(z.tuple([z.int(), z.string().max(100)])).max(1100),
    },
    { family: true },
  ).replies<{ cdn_url: string }>(),
}
