import { shallowRef } from 'vue'
import type { ListName, OptionLists } from '../../../api/lists'
import { fetchList, keptList } from '../../core/options/optionLists'
import { tellFailure } from '../../core/useAction'
import { useToast } from '../../ui/overlays/toast'

/** Enough to go on with while a list, or a part of it, has never come. */
const usual: { [Name in ListName]?: Partial<OptionLists[Name]> } = {
  eat_bigclass: {
    data_list: ['罐头', '干粮', '冻干', '湿粮', '自制', '其他'],
    meat_list: ['鸡肉', '牛肉', '鱼肉', '火鸡肉', '鹅肉', '羊肉', '三文鱼', '其他'],
    amount_list: ['适中', '少量', '大量'],
  },
  drink_bigclass: { data_list: ['水', '羊奶', '其他'], amount_list: ['少', '适中', '多'] },
  vaccinum_datas: { main_vaccinum_namelist: ['猫三联', '狂犬疫苗', '其他'] },
}

/** What a form offers to choose from: the list as it is kept here, else the host's. */
export function useOptionList<Name extends ListName>(name: Name) {
  const kept = keptList(name)
  const whole = (list?: Partial<OptionLists[Name]>): Partial<OptionLists[Name]> => ({ ...usual[name], ...list })
  const list = shallowRef(whole(kept))
  const toast = useToast()

  async function load() {
    toast.showToast('加载中...', 'loading', 10_000)
    try {
      list.value = whole(await fetchList(name))
    } catch (error) {
      tellFailure(error, '数据加载失败')
    } finally {
      toast.hideToast()
    }
  }
  if (!kept) void load()
  return list
}
