/*
 * Gathers what the features bring along into three exports: the SQL of their tables, one object of
 * handlers, and the registers of plain pages. A feature may take part in some of them only:
 * sessions and sendings have tables but no handlers here, while drawing has handlers but no
 * tables. Importing a module isn't enough; its exports must also be entered in the matching list.
 * Nothing is run here, the values are only put together.
 */
import type { Contract } from '../api'
import { accountHandlers } from './account'
import { accountTables } from './account/accounts'
import { addressHandlers, addressTables } from './addresses'
import { assistantHandlers, assistantTables } from './assistant'
import { sentenceHandlers } from './assistant/sentences'
import { communityHandlers, communityTables } from './community'
import { lessonPages } from './community/programme'
import type { Handlers } from './core/context'
import type { Register } from './core/plainPages'
import { diaryHandlers } from './diary/diary'
import { entryHandlers } from './diary/entries'
import { recordTables } from './diary/records'
import { expoHandlers, expoPictures, expoTables } from './expo'
import { drawHandlers } from './draw'
import { giftHandlers, giftTables } from './gifts'
import { healthReportHandlers, healthReportTables } from './health'
import { helpHandlers, helpTables } from './help'
import { ledgerHandlers, ledgerTables } from './ledger'
import { familyHandlers } from './family'
import { familyTables } from './family/families'
import { listHandlers, listRoutes } from './lists'
import { mailHandlers, mailTables } from './mail'
import { offerHandlers, offerTables } from './offers'
import { petHandlers, petTables } from './pets'
import { planHandlers, planTables } from './plans'
import { policyPages } from './policies'
import { reminderHandlers, reminderTables } from './reminders'
import { reportHandlers, reportTables } from './reports'
import { sendingTables } from './core/sendings'
import { sessionTables } from './core/sessions'
import { settingHandlers, settingTables } from './settings'
import { stockHandlers, stockTables } from './stock'
import { supportHandlers, supportTables } from './support'
import { taskHandlers, taskTables } from './tasks'
import { uploadHandlers } from './uploads'
import { uploadTables } from './uploads/store'

/** Each feature's tables, handlers and plain pages. */
export const tables: string[] = [
  accountTables,
  sessionTables,
  familyTables,
  sendingTables,
  petTables,
  mailTables,
  addressTables,
  giftTables,
  recordTables,
  stockTables,
  healthReportTables,
  ledgerTables,
  reminderTables,
  reportTables,
  planTables,
  settingTables,
  taskTables,
  offerTables,
  assistantTables,
  helpTables,
  uploadTables,
  communityTables,
  expoTables,
  supportTables,
]

/**
 * Handlers are keyed by the path of their call, and the features are spread into one object. Where
 * two bring the same path, the later one silently wins, so the order matters as soon as paths
 * overlap. As listHandlers stands first, a feature's own handler would replace one from there.
 */
export const handlers: Handlers<Contract> = {
  ...listHandlers,
  ...accountHandlers,
  ...familyHandlers,
  ...petHandlers,
  ...mailHandlers,
  ...addressHandlers,
  ...giftHandlers,
  ...diaryHandlers,
  ...entryHandlers,
  ...healthReportHandlers,
  ...stockHandlers,
  ...drawHandlers,
  ...ledgerHandlers,
  ...reminderHandlers,
  ...reportHandlers,
  ...planHandlers,
  ...settingHandlers,
  ...taskHandlers,
  ...offerHandlers,
  ...uploadHandlers,
  ...assistantHandlers,
  ...sentenceHandlers,
  ...helpHandlers,
  ...communityHandlers,
  ...expoHandlers,
  ...supportHandlers,
}

/**
 * Pages that are registered as routes of their own, beside the handlers above. Lists appear in
 * both: listHandlers for the calls, listRoutes for the pages.
 */
export const routes: Register[] = [policyPages, lessonPages, listRoutes, expoPictures]
