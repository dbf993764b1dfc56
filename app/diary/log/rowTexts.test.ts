/*
 * Checks the row texts of records kind by kind, as a table of a partial record and the texts
 * expected of it. The cases lean on the edges: empty names, a quantity below zero, a missing
 * weight, texts one character too long.
 */
import { expect, test } from 'vitest'
import type { DiaryRecord } from '../record'
import { rowTexts } from './rowTexts'

/**
 * Built from local clock parts, where month 4 is May, to match the 08:05 expected below.
 */
const seconds = String(new Date(2026, 4, 20, 8, 5).getTime() / 1000)

test.each<[object, object]>([
  [
    {
      kind: 'eat',
      type: '主食',
      foodClass: '猫粮',
      flavours: ['鸡肉', '', '三文鱼'],
      amount: '适中',
      itemName: '室内成猫粮',
      quantity: 45,
      unit: 'g',
      notes: ' 吃得很香，还想再来一大碗呢 ',
    },
    {
      title: '主食',
      amounts: ['适中'],
      detail: '猫粮 鸡肉、三文... 室内成猫粮',
      remark: '吃得很香，还想再来一大碗...',
      time: '2026-05-20 08:05',
      used: '45g',
    },
  ],
  [
    { kind: 'drink', type: '水', amount: '少量', itemName: '', quantity: -1, unit: 'ml', notes: '' },
    { title: '水', detail: '', used: '' },
  ],
  [
    { kind: 'health', type: '毛球控制', name: '', itemName: '化毛膏', quantity: 2, unit: '克', notes: '' },
    { title: '保健品', amounts: ['2克'], detail: '毛球控制 化毛膏' },
  ],
  [
    {
      kind: 'treatment',
      doctortreatment: '',
      cat_health_indicators: { 血常规检查: { 白细胞: '正常' }, 尿液检查: { 尿糖: '异常' } },
    },
    { title: '就医', detail: '无备注', remark: '白细胞正常、尿糖异常' },
  ],
  [{ kind: 'pupuniao', pupu: '偏软', urinevolume: '', notes: '' }, { amounts: ['噗噗：偏软', '尿量：无'] }],
  [
    { kind: 'vaccinum', name: '猫三联', time: '20260520' },
    { title: '猫三联', time: '2026-05-20' },
  ],
  [
    { kind: 'weight', weight: 5, time: '20260520080530' },
    { amounts: ['5.0 kg'], time: '2026-05-20 08:05' },
  ],
  [
    { kind: 'weight', weight: undefined, time: '' },
    { amounts: [], time: '' },
  ],
])('%o reads well', (record, texts) => {
  // The record is spread last, so a time of its own replaces the common one. Texts that a case
  // doesn't list go unchecked, which lets each name only what it is about.
  expect(rowTexts({ time: seconds, ...record } as DiaryRecord)).toMatchObject(texts)
})
