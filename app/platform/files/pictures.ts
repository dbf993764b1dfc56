/** Longest side of a picture that is sent: sharp on any phone, and a few hundred KB. */
const LONGEST = 1920
const LIGHT = 500 * 1024

/** A size in which the longer side is no longer than this. */
export function fit(width: number, height: number, longest: number) {
  const scale = Math.min(1, longest / Math.max(width, height))
  return [Math.max(1, Math.round(width * scale)), Math.max(1, Math.round(height * scale))] as const
}

export async function drawn(
  source: CanvasImageSource,
  width: number,
  height: number,
  longest: number,
  type = 'image/jpeg',
  quality = 0.85,
) {
  const canvas = document.createElement('canvas')
  ;[canvas.width, canvas.height] = fit(width, height, longest)
  canvas.getContext('2d')!.drawImage(source, 0, 0, canvas.width, canvas.height)
  return new Promise<Blob | null>(resolve => canvas.toBlob(resolve, type, quality))
}

/** A copy that takes less room, the less the lower its quality (up to 1). */
export async function compress(picture: Blob, quality: number, longest = LONGEST) {
  const bitmap = await createImageBitmap(picture)
  return drawn(bitmap, bitmap.width, bitmap.height, longest, 'image/jpeg', quality)
}

export async function pictureSize(url: string) {
  const image = new Image()
  image.src = url
  await image.decode()
  return { width: image.naturalWidth, height: image.naturalHeight }
}

/** What every browser shows, and so every host takes. */
const COMMON = ['image/jpeg', 'image/png', 'image/webp']

/**
 * Makes a large photo small enough to send, and one of a rare kind a common one. The browser turns it upright as it draws
 * it. Moving pictures, and what the browser can't read or make smaller, stay as they are.
 */
export async function shrink(file: File): Promise<Blob> {
  if (file.type === 'image/gif') return file
  const isCommon = COMMON.includes(file.type)
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    const { naturalWidth: width, naturalHeight: height } = image
    if (isCommon && file.size <= LIGHT && Math.max(width, height) <= LONGEST) return file
    const smaller = await drawn(image, width, height, LONGEST, file.type === 'image/png' ? 'image/png' : 'image/jpeg')
    return smaller && (smaller.size < file.size || !isCommon) ? smaller : file
  } catch {
    return file
  } finally {
    URL.revokeObjectURL(image.src)
  }
}
