import { globalData } from '../../core/requests/globalData'
import { masked } from '../../core/requests/requestLog'
import { events } from '../../platform/events'
import { storage } from '../../platform/storage'
import { networkType, systemInfo } from '../../platform/system'

export interface DebugLogEntry {
  timestamp: string
  /** "debug", "info", "warn" or "error"; any other is kept and never printed. */
  level: string
  tag: string
  message: string
  data: unknown
}

const levels = ['debug', 'info', 'warn', 'error']
const MOST = 100
const networkTags = ['网络请求', '网络错误']
const now = () => new Date().toISOString()

/** A credential that can be told from others and not be used. */
export const maskedCredential = (text: string) => (text.length > 4 ? text.slice(-4).padStart(text.length, '*') : '****')

/** What the assistant said to the host and heard from it, for whoever looks for a fault. It ends with the app. */
export const debugLog = {
  logLevel: 'debug',
  logHistory: [] as DebugLogEntry[],

  setLogLevel(level: string) {
    this.logLevel = level
    console.info(`[调试工具] 日志级别设置为: ${level}`)
  },

  log(level: string, tag: string, message: string, data: unknown = null) {
    const entry = { timestamp: now(), level, tag, message, data: masked(data) }
    this.logHistory = [...this.logHistory, entry].slice(-MOST)
    const loud =
      level === 'error' || (levels.includes(this.logLevel) && levels.indexOf(level) >= levels.indexOf(this.logLevel))
    if (!loud || !levels.includes(level)) return
    const print = level === 'error' ? console.error : level === 'warn' ? console.warn : console.info
    print(`[${entry.timestamp}] [${tag}] ${message}`, entry.data ?? '')
  },

  logNetworkRequest(
    { url, method, data }: { url: string; method: string; data?: unknown },
    response: { statusCode?: number; data?: unknown } = {},
    duration = 0,
  ) {
    const { statusCode, data: body } = response
    const exchange = {
      request: { url, method, data, timestamp: now() },
      response: { statusCode, data: body, duration },
    }
    this.log('info', '网络请求', `${method} ${url}`, exchange)
    if (statusCode && statusCode !== 200) this.log('error', '网络错误', `请求失败 - 状态码: ${statusCode}`, exchange)
  },

  logApiCall(apiName: string, params: unknown, result: { success: boolean; message?: string }, duration: number) {
    const said = result.success ? '成功' : `失败: ${result.message ?? ''}`
    const data = { apiName, params, result, duration, timestamp: now() }
    this.log(result.success ? 'info' : 'error', 'API调用', `${apiName} - ${said}`, data)
  },

  logUserAction(action: string, data?: unknown) {
    this.log('info', '用户操作', action, data)
  },

  logError(error: unknown, context: string, additionalData: unknown = null) {
    const { name, message, stack } = error instanceof Error ? error : new Error(String(error))
    this.log('error', '错误', `${context}: ${message}`, {
      name,
      message,
      stack,
      context,
      additionalData,
      timestamp: now(),
    })
  },

  getSystemInfo() {
    const info = systemInfo()
    this.log('info', '系统信息', '获取成功', info)
    return info
  },
  getNetworkStatus() {
    const status = { networkType: networkType() }
    this.log('info', '网络状态', '获取成功', status)
    return status
  },
  getAppInfo() {
    const info = {
      globalData: Object.keys(globalData),
      host_http: globalData.host_http,
      userInfo: storage.get('userInfo') ? '已设置' : '未设置',
      timestamp: now(),
    }
    this.log('info', 'App信息', '收集成功', info)
    return info
  },

  generateDebugReport() {
    this.log('info', '调试报告', '开始生成...')
    const timestamp = now()
    const [system, network, app] = [this.getSystemInfo(), this.getNetworkStatus(), this.getAppInfo()]
    const report = {
      timestamp,
      systemInfo: system,
      networkStatus: network,
      appInfo: app,
      recentLogs: this.logHistory.slice(-20),
      errorLogs: this.logHistory.filter(({ level }) => level === 'error'),
      networkLogs: this.logHistory.filter(({ tag }) => networkTags.includes(tag)),
    }
    const counts = { errorCount: report.errorLogs.length, networkRequestCount: report.networkLogs.length }
    this.log('info', '调试报告', '生成完成', { totalLogs: this.logHistory.length, ...counts })
    return report
  },

  exportLogs() {
    const logs = this.logHistory
    const byLevel = Object.fromEntries(levels.map(level => [level, logs.filter(entry => entry.level === level).length]))
    const timeRange = { start: logs[0]?.timestamp ?? '', end: logs.at(-1)?.timestamp ?? '' }
    return { logs, summary: { total: logs.length, byLevel, timeRange } }
  },

  clearLogs() {
    const { length } = this.logHistory
    this.logHistory = []
    this.log('info', '调试工具', `已清空 ${length} 条日志记录`)
  },
}

events.on('requestAnswered', ({ method, url, data, status, body, ms }) => {
  if (url.includes('/voveruzore_cat/'))
    debugLog.logNetworkRequest({ url, method, data }, { statusCode: status, data: body }, ms)
})
