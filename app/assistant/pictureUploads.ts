import { uploadPresignMedia } from '../core/files/uploads'

/** Sends the picture of a consultation; answers its address. */
export const uploadConsultationImage = (filePath: string, signal?: AbortSignal) =>
  uploadPresignMedia(filePath, { ppj: 'doccat_consu', signal })

/** Sends the picture from which stock or entries of the account book are to be read. */
export const uploadLedgerImage = (filePath: string, signal?: AbortSignal) =>
  uploadPresignMedia(filePath, { ppj: 'doccat_parse', signal })
