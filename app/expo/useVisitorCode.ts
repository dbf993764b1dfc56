import { computed, reactive, ref } from 'vue'
import { apiFile } from '../core/requests/client'
import { useAction } from '../core/useAction'
import { asText, dropFile, fileAt } from '../platform/files'
import { useToast } from '../ui/overlays/toast'
import { formatRequestError, genQrcode, getQrcode, isQrAlreadyGeneratedError, type ExpoProgress } from './expoApi'
import { isGiven, STAMP_COLORS } from './stamps'
import type { ExpoCard } from './useExpoCard'

/** How long a new stamp takes to land. */
const LANDING = 700

/** What the host says of a visitor's card: the code, the stamps, the last gift. */
export function useVisitorCode({ card, persist }: ExpoCard) {
  const { showToast, during } = useToast()
  const landing = reactive(new Set<string>())
  const imageFailed = ref(false)

  const stamps = computed(() => STAMP_COLORS.filter(colour => isGiven(card.value.collect[colour])))
  /** The copy on this phone, unless the host has a newer picture. */
  const picture = computed(() => {
    const { qrcodeUrl, qrcodeLocalPath, qrcodeLocalUrl } = card.value
    return qrcodeLocalPath && (!qrcodeUrl || qrcodeLocalUrl === qrcodeUrl) ? qrcodeLocalPath : qrcodeUrl
  })

  async function keepPicture(url = card.value.qrcodeUrl) {
    if (!url) return
    try {
      const path = await apiFile(url)
      const qrcodeLocalPath = await asText(fileAt(path)!)
      dropFile(path)
      if (card.value.qrcodeUrl === url) persist({ qrcodeLocalPath, qrcodeLocalUrl: url })
    } catch (error) {
      console.warn('[yachong-expo]', error)
    }
  }

  function apply({ qrcode_url, collect = {}, collect_used_ts, base_used_ts, position }: Partial<ExpoProgress>) {
    for (const colour of STAMP_COLORS)
      if (isGiven(collect[colour]) && !stamps.value.includes(colour)) {
        landing.add(colour)
        setTimeout(() => landing.delete(colour), LANDING)
      }
    persist({
      qrGenerated: true,
      collect,
      lastProgressAt: Date.now(),
      ...(qrcode_url && { qrcodeUrl: qrcode_url }),
      ...(collect_used_ts !== undefined && { collectUsedTs: Number(collect_used_ts) }),
      ...(base_used_ts !== undefined && { baseUsedTs: Number(base_used_ts) }),
      ...(position !== undefined && { position: position.trim() }),
    })
    if (card.value.qrcodeLocalUrl !== card.value.qrcodeUrl) void keepPicture()
  }

  /** False: no answer came. Whoever asked has the words for it. */
  async function fetchProgress() {
    try {
      apply(await getQrcode())
      return true
    } catch (error) {
      console.warn('[yachong-expo]', error)
      return false
    }
  }

  async function make() {
    await genQrcode().catch(error => {
      if (!isQrAlreadyGeneratedError(error))
        throw new Error(formatRequestError(error, '生成二维码失败'), { cause: error })
    })
    persist({ qrGenerated: true })
    return fetchProgress()
  }

  const generate = useAction(
    async () => {
      const answered = await during('生成中...', make())
      if (answered && picture.value) showToast('二维码已就绪', 'success', 1500)
      else showToast('码已生成，获取失败，请点「重新获取二维码」', 'warn', 2500)
    },
    { tell: text => showToast(text, 'error', 2000) },
  )

  const fetchAgain = useAction(async () => {
    const answered = await during('获取中...', fetchProgress())
    if (answered && picture.value) showToast('二维码已就绪', 'success', 1500)
    else showToast('仍未获取到二维码，请稍后重试', 'error', 2000)
  })

  return {
    stamps,
    landing,
    picture,
    imageFailed,
    busy: computed(() => generate.busy || fetchAgain.busy),
    fetchProgress,
    /** Makes the code, or asks for the one that was made. */
    getCode: () => (card.value.qrGenerated ? fetchAgain() : generate()),
    async reloadPicture() {
      imageFailed.value = false
      await keepPicture()
    },
  }
}
