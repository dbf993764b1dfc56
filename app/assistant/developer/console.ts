import { globalData } from '../../core/requests/globalData'
import { credential } from '../../core/session/session'
import { storage } from '../../platform/storage'
import { debugLog, maskedCredential } from './debugLog'
import { getFeedbackRecords, getFeedbackStats, getStatusDescription } from './feedback'
import { sendToDoctorCat } from './question'
import { tagCache } from './tags'

/**
 * Commands for whoever looks for a fault in the assistant. Nothing in the app loads them. With `npm run dev`, type
 * `import('/assistant/developer/console.ts')` in the browser's console.
 */

const say = console.info
const rule = (length: number, sign = '=') => say(sign.repeat(length))
const bullets = (lines: Record<string, unknown>) => {
  for (const [name, value] of Object.entries(lines)) say(`  • ${name}: ${String(value)}`)
}
const mark = (well: unknown) => (well ? '✅' : '❌')

/** Runs a command that may fail, which it then tells and writes down. */
async function attempt<T>(context: string, failed: string, work: () => Promise<T>) {
  try {
    return await work()
  } catch (error) {
    console.error(`❌ ${failed}`, error)
    debugLog.logError(error, context)
    return { success: false as const, message: error instanceof Error ? error.message : String(error) }
  }
}

function showLast(entries: typeof debugLog.logHistory, detail: (entry: (typeof entries)[number]) => void) {
  rule(60)
  for (const [index, entry] of entries.slice(-10).entries()) {
    say(`${index + 1}. ${entry.tag === '网络错误' ? '❌ ' : ''}[${entry.timestamp}] ${entry.tag} ${entry.message}`)
    detail(entry)
    rule(40, '-')
  }
  return entries
}

const commands = {
  checkStatus: '检查组件状态',
  checkUserLoginStatus: '检查用户登录状态',
  testApiConnection: '测试API连接',
  testNewFeedbackApi: '测试新的反馈API',
  testNewFreeQAApi: '测试新的自由问答API',
  showTagCacheStatus: '查看标签缓存状态',
  clearTagCache: '清除标签缓存',
  showErrors: '查看错误日志',
  showNetworkLogs: '查看网络日志',
  clearLogs: '清除所有日志',
  setLogLevel: '设置日志级别',
  exportReport: '导出完整报告',
  help: '显示此帮助',
}

export const DoctorCatDebug = {
  debug: debugLog,
  tagCache,

  checkStatus() {
    say('🔍 开始检查zor组件状态...')
    const report = debugLog.generateDebugReport()
    say('✅ 状态检查完成！')
    rule(50)
    bullets({
      API初始化: globalData.host_http ? '✅ 成功' : '❌ 失败',
      系统平台: report.systemInfo.platform,
      网络类型: report.networkStatus.networkType,
      错误日志: `${report.errorLogs.length} 条`,
      网络请求: `${report.networkLogs.length} 条`,
    })
    rule(50)
    return { success: true, report }
  },

  checkUserLoginStatus() {
    say('🔐 检查用户登录状态...')
    if (!credential()) {
      console.error('❌ 用户未登录 - 未找到userid')
      return { success: false, message: '用户未登录' }
    }
    const userid = maskedCredential(credential())
    const userInfo = storage.get('userInfo')
    say('✅ 用户已登录')
    bullets({ 用户ID: userid, 用户信息: userInfo ? '已设置' : '未设置' })
    return { success: true, userid, userInfo }
  },

  testApiConnection: () =>
    attempt('API连接测试', 'API连接测试失败:', async () => {
      say('🔗 测试API连接...')
      const page = await getFeedbackRecords()
      say('✅ API连接测试成功')
      say(`📊 获取到 ${page.count} 条反馈记录`)
      return { success: true as const, ...page }
    }),

  testNewFeedbackApi: () =>
    attempt('新API测试', '新API测试失败:', async () => {
      say('🧪 测试新的反馈记录API...')
      const page = await getFeedbackRecords()
      for (const [index, record] of page.records.entries()) {
        say(`  ${index + 1}. ID: ${record.recordId}，${record.content}`)
        say(
          `     状态: ${record.statusTag} (${getStatusDescription(record.statusTag)})，图片 ${record.picUrlList.length} 张`,
        )
      }
      if (page.count) say('📄 分页结果:', await getFeedbackRecords(page.lastRecordId))
      const { total, submitted, replied, processed, read } = getFeedbackStats(page.records)
      say('📊 反馈统计:')
      bullets({ 总数: total, 已提交: submitted, 已回复: replied, 已处理: processed, 已读: read })
      return { success: true as const, ...page }
    }),

  /** Asks a real question, which counts. */
  testNewFreeQAApi: () =>
    attempt('自由问答API测试', '自由问答API测试失败:', async () => {
      say('🤖 测试新的自由问答API...')
      if (!credential()) throw new Error('用户未登录')
      const askInfo = tagCache.getTodayAskCount()
      if (askInfo.isLimitReached) return { success: false as const, message: '今日提问次数已达上限', askInfo }
      const result = await sendToDoctorCat('我家猫咪最近不爱吃饭，怎么办？', undefined, 3)
      say('✅ 纯文本消息发送成功！')
      bullets({ 响应内容: result.resp_content || '无响应内容', 提问次数: result.askcount, 标签: result.tag })
      return { success: true as const, type: 'text', result }
    }),

  showTagCacheStatus() {
    const stats = tagCache.getTagStats()
    say('📊 标签统计信息:')
    bullets({
      总标签数: stats.totalTags,
      今日提问次数: stats.askCount,
      剩余提问次数: stats.remainingQuestions,
      是否达到限制: stats.isLimitReached ? '是' : '否',
      最近标签: stats.recentTags.join('、') || '暂无缓存标签',
    })
    return stats
  },
  clearTagCache() {
    tagCache.clearTags()
    say('✅ 标签缓存已清除')
  },

  showErrors() {
    const errors = debugLog.logHistory.filter(({ level }) => level === 'error')
    say(errors.length ? `❌ 发现 ${errors.length} 条错误日志:` : '✅ 没有错误日志！')
    return errors.length ? showLast(errors, ({ data }) => say('   数据:', data)) : []
  },
  showNetworkLogs() {
    const { networkLogs } = debugLog.generateDebugReport()
    say(networkLogs.length ? `📡 发现 ${networkLogs.length} 条网络请求日志:` : 'ℹ️ 没有网络请求日志')
    return networkLogs.length ? showLast(networkLogs, ({ data }) => say('   数据:', data)) : []
  },
  clearLogs() {
    debugLog.clearLogs()
    say('✅ 日志已清除')
  },
  setLogLevel: (level: string) => debugLog.setLogLevel(level),

  exportReport() {
    const report = debugLog.generateDebugReport()
    say('📊 报告已生成，内容包括:')
    bullets({
      系统信息: mark(report.systemInfo),
      网络状态: mark(report.networkStatus),
      App信息: mark(report.appInfo),
      总日志数: report.recentLogs.length,
      错误日志数: report.errorLogs.length,
      网络日志数: report.networkLogs.length,
    })
    return report
  },

  help() {
    say('🆘 zor调试控制台帮助')
    rule(50)
    for (const [name, text] of Object.entries(commands))
      say(`  • DoctorCatDebug.${name}(${name === 'setLogLevel' ? 'level' : ''}) - ${text}`)
    rule(50)
    say('日志级别: debug, info, warn, error')
  },
}

Object.assign(globalThis, { DoctorCatDebug })
say('🐱 zor调试控制台已加载！')
say('💡 输入 DoctorCatDebug.help() 查看可用命令')
