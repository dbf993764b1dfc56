import { reactive, ref, shallowRef, type MaybeRef } from 'vue'
import type { Pet } from '../../api/pets'
import { failureText, type FailureTexts } from '../core/failure'
import { write } from '../core/writing/keeper'
import { ApiError, apiPost } from '../core/requests/client'
import { changedIn, editsOf, heldNow, showBeside } from '../core/writing/edits'
import { credential, isLoggedIn, sameAccount } from '../core/session/session'
import { getPetAvatarUrlSync } from './pet'
import { getCachedPetAvatarMsg, setCachedPetAvatarMsg } from './petAvatarMsg'
import { allDetails, detailsOf, formOf, isWeight, type Details, type PetForm } from './petForm'
import { petStore } from './petStore'

/** What the user reads afterwards; without a text, they have read it already. */
export interface Notice {
  text: string
  icon: 'success' | 'warn' | 'error'
  error?: unknown
}

/** What a form holds that couldn't be saved. */
export interface KeptPet {
  form?: Partial<PetForm>
  picture: string
  unanswered?: PetForm
}
const warn = (text: string): Notice => ({ text, icon: 'warn' })
const failure = (error: unknown, texts: FailureTexts): Notice => ({
  text: failureText(error, texts),
  icon: 'error',
  error,
})
const noPicture = '头像上传失败'

/** The host says in several ways that it doesn't know a pet. */
const isMissing = (error: unknown) =>
  error instanceof ApiError &&
  (error.code === 404 || /不存在|无此宠物|找不到|pet\s*id.*无效/i.test(String(error.answer && error.message)))

/** Registers a pet, or with an id changes one. */
export function usePetForm(id?: MaybeRef<number | undefined>, kept?: KeptPet) {
  const petId = ref(id)
  const form = reactive({ ...formOf(), ...kept?.form })
  const avatar = ref('')
  /** What the host said when the pet's picture was changed last. */
  const avatarMsg = ref(petId.value ? getCachedPetAvatarMsg(petId.value) : '')
  /** A new picture that the host doesn't have yet. */
  const picture = ref(kept?.picture ?? '')
  let filled = formOf()
  let loaded = !petId.value
  let isNew = !petId.value
  /** Registered like this, without an answer so far: the pet may be there. */
  const unanswered = shallowRef(kept?.unanswered)
  /** With which the save that goes on began. */
  let as = ''
  /** The id of the draft that is sent. */
  let entry_id = ''
  let change = changesFrom(filled)

  /** Sends what was changed of a pet that the host knows like this. */
  function changesFrom(known: PetForm) {
    return editsOf<Details, object>(
      allDetails(known) as Details,
      (fields, before) => {
        return write('/account_sys/update_pet_basic_msg', { petid: petId.value!, ...fields, before, entry_id }, { as })
      },
      error => {
        const held = heldNow<Pet>(error)
        return held && (allDetails(formOf(held)) as Details)
      },
    )
  }

  /** Somebody else was faster: the form shows theirs beside what was changed here. */
  function showTheirs(error: unknown) {
    const theirs = heldNow<Pet>(error)
    if (!theirs) return
    const now = formOf(theirs)
    showBeside(form, filled, now, ['allergy', 'medical', 'food'])
    filled = now
  }

  /** Fills the fields, but those that the user has changed since the last time. */
  function fill(pet: Parameters<typeof formOf>[0]) {
    const next = formOf(pet)
    for (const name of Object.keys(next) as (keyof PetForm)[])
      if (String(form[name]) === String(filled[name])) Object.assign(form, { [name]: next[name] })
    // Of a new pet the host knows nothing yet, whoever has filled it in.
    if (!isNew) change = changesFrom((filled = next))
  }

  /** Shows what is known of the pet and asks for the rest. */
  async function load(): Promise<Notice | undefined> {
    const petid = petId.value
    if (!petid || loaded) return
    const known = petStore.find(petid)
    if (known) fill(known)
    avatar.value = known?.avatar ?? ''
    try {
      const pet = await apiPost('/account_sys/get_pet_basic_msg', { petid })
      fill(pet)
      avatar.value = getPetAvatarUrlSync(pet.avatar_url, pet.gender)
      loaded = true
    } catch (error) {
      if (!isMissing(error)) return failure(error, { failed: '获取宠物信息失败', unanswered: '网络错误，请重试' })
      petStore.forget(petid)
      petId.value = undefined
      avatar.value = avatarMsg.value = ''
      filled = formOf()
      loaded = isNew = true
      return warn('该宠物已不存在，可重新新建')
    }
  }

  /** Another pet bears the name. A list that can't be had is no reason to stay without a pet. */
  async function isTaken(name: string) {
    if (!petStore.list.length) await petStore.refresh().catch(error => console.warn('[pets]', error))
    return petStore.list.some(pet => pet.petId !== petId.value && pet.petname.trim() === name.trim())
  }

  async function refusal() {
    if (!form.petName.trim()) return '请输入宠物名'
    if (await isTaken(form.petName)) return '该宠物名已存在，请使用其他名称'
    if (!form.gender) return '请选择性别'
    if (form.weight.trim() && !isWeight(form.weight)) return '请输入正确的体重'
    if (!isLoggedIn.value) return '请先登录'
  }

  /** The pet that an unanswered registration, or one without an id in its answer, left behind. */
  async function findRegistered(name: string) {
    await petStore.refresh()
    return petStore.list.find(pet => pet.petname === name)?.petId
  }

  /** `refreshed`: what the app shows of the pet is the host's. */
  async function save(draft: string): Promise<Notice & { refreshed?: boolean }> {
    entry_id = draft
    const still = sameAccount()
    as = credential()
    const missing = await load()
    if (missing) return missing
    try {
      const { value: before } = unanswered
      if (before) petId.value = await findRegistered(before.petName)
      if (before && petId.value) change = changesFrom((filled = before))
      unanswered.value = undefined
    } catch (error) {
      return failure(error, { failed: '保存失败，请重试' })
    }
    const reason = await refusal()
    if (reason) return warn(reason)

    const details = detailsOf(form, filled)
    try {
      if (petId.value) await change(details)
      else {
        unanswered.value = { ...form }
        const follows = picture.value !== ''
        petId.value = (await write('/account_sys/regist_pet', { ...details, entry_id }, { as, follows })).new_petid
      }
    } catch (error) {
      const kind = error instanceof ApiError && error.kind
      if (kind === 'refused' || kind === 'offline') unanswered.value = undefined
      showTheirs(error)
      return failure(error, { failed: '保存失败', unanswered: '保存失败，请重试' })
    }
    // From here on the pet is there: whatever fails now, another tap changes it and registers no second one.
    change = changesFrom((filled = { ...form }))
    unanswered.value = undefined
    petId.value ??= await findRegistered(form.petName).catch(() => undefined)
    const refused = await sendPicture(as)
    if (!still()) return refused ?? { text: '保存成功', icon: 'success' }
    const refreshed = petId.value !== undefined && (await petStore.saved(petId.value, !isNew, details))
    isNew = false
    return refused ?? { text: '保存成功', icon: 'success', refreshed }
  }

  async function sendPicture(as: string): Promise<Notice | undefined> {
    if (!picture.value) return
    const petid = petId.value
    if (!petid) return { text: noPicture, icon: 'error' }
    try {
      const files = [{ name: 'file', filePath: picture.value }]
      const { upload_succ, msg } = await write('/account_sys/upload_avatar', { petid }, { files, as })
      if (Number(upload_succ) !== 1) return { text: msg || noPicture, icon: 'error' }
      avatar.value = picture.value
      picture.value = ''
      setCachedPetAvatarMsg(petid, msg)
    } catch (error) {
      return failure(error, { failed: noPicture })
    }
  }

  /** All that would be lost, if there is anything. */
  function unsaved(): KeptPet | undefined {
    const typed = changedIn<PetForm>(form, filled)
    const kept = { form: typed, picture: picture.value, unanswered: unanswered.value }
    return Object.values(kept).some(Boolean) ? kept : undefined
  }

  return { petId, form, avatar, avatarMsg, picture, fill, load, unsaved, save }
}
