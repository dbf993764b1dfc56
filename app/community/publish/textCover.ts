import { keepFile } from '../../platform/files'
import { characters } from '../../ui/text/characters'

export const TEXT_COVER_TEMPLATES = [
  { id: 'pink', name: '粉紫', colors: ['#f0c8f5', '#ec407a', '#ab47bc'] },
  { id: 'warm', name: '暖阳', colors: ['#ffe082', '#ff8a65', '#f06292'] },
  { id: 'mint', name: '薄荷', colors: ['#b2dfdb', '#4db6ac', '#42a5f5'] },
  { id: 'dusk', name: '暮色', colors: ['#ffccbc', '#ef5350', '#7e57c2'] },
  { id: 'ocean', name: '海蓝', colors: ['#b3e5fc', '#29b6f6', '#5c6bc0'] },
  { id: 'cream', name: '奶油', colors: ['#fff3e0', '#ffab91', '#f48fb1'] },
] as const
type Template = (typeof TEXT_COVER_TEMPLATES)[number]
export type TemplateId = Template['id']

/** Lines of so many characters, however many of them a line of the text takes. */
export function coverLines(text: string, length: number, most: number) {
  const lines = text.replaceAll('\r', '').split('\n').map(characters)
  return lines
    .flatMap(line =>
      Array.from({ length: Math.max(1, Math.ceil(line.length / length)) }, (_, index) =>
        line.slice(index * length, (index + 1) * length).join(''),
      ),
    )
    .slice(0, most)
}

/** Draws a picture of words, for a feed that has no other. Answers its path. */
export async function exportTextCoverImage({
  title,
  text,
  templateId,
  width = 750,
  height = 1000,
}: {
  title: string
  text: string
  templateId: string
  width?: number
  height?: number
}) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('文字封面生成失败')
  const family = getComputedStyle(document.body).fontFamily
  const words = title.trim() || '动态'
  const body = text.trim()
  // The letters of a typeface come piece by piece, when somebody needs them.
  const fonts = [`600 44px ${family}`, `400 28px ${family}`] as const
  await Promise.all(fonts.map(font => document.fonts.load(font, `${words}${body}Tabiro · 社区`))).catch(() => {})

  const { colors } = TEXT_COVER_TEMPLATES.find(({ id }) => id === templateId) ?? TEXT_COVER_TEMPLATES[0]
  const bands = [
    [0, 0.4],
    [0.35, 0.35],
    [0.65, 0.35],
  ] as const
  for (const [index, [top, part]] of bands.entries()) {
    pen.fillStyle = colors[index]!
    pen.fillRect(0, top * height, width, part * height)
  }
  pen.fillStyle = 'rgba(255, 255, 255, 0.78)'
  pen.beginPath()
  // Browsers of two years ago have no corners of their own.
  const [left, top, right, bottom, round] = [48, 120, width - 48, height - 160, 44]
  pen.moveTo(left + round, top)
  pen.arcTo(right, top, right, bottom, round)
  pen.arcTo(right, bottom, left, bottom, round)
  pen.arcTo(left, bottom, left, top, round)
  pen.arcTo(left, top, right, top, round)
  pen.fill()

  let y = 220
  const write = (lines: string[], font: string, colour: string, step: number) => {
    pen.font = font
    pen.fillStyle = colour
    for (const line of lines) {
      pen.fillText(line, 80, y, width - 160)
      y += step
    }
  }
  write(coverLines(words, 14, 3), fonts[0], '#2d2a2a', 56)
  y += 24
  if (body) write(coverLines(body, 20, 10), fonts[1], '#4a3a42', 40)
  y = height - 80
  write(['Tabiro · 社区'], `400 24px ${family}`, 'rgba(255, 255, 255, 0.85)', 0)

  const picture = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/png'))
  if (!picture) throw new Error('文字封面导出失败')
  return keepFile(picture)
}
