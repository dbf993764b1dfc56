import type { WordList } from '../phrases'

/** What is bought for pets, by the category that everyone has. What says more stands first. */
export const goods = {
  医疗: '看耳 看眼 看皮肤 看腿 洗牙 拔牙 看牙 补牙 牙结石 毛病 治病 治疗 输血 检查 彩超 药费 医院 看病 看诊 看医生 就诊 就医 医生 体检 复查 化验 疫苗 驱虫 绝育 手术 滴眼 药 输液 住院 拍片 打针 挂号 三联 狂犬 急诊',
  洗护: '洗澡 香波 沐浴 美容 剪毛 梳子 指甲 牙膏 牙刷 洗耳 湿巾 吹风',
  保健: '保健 营养 益生菌 鱼油 化毛 钙 维生素 关节 牛磺酸',
  用品: '砂 玩具 逗猫 猫窝 垫 食盆 水盆 盆 抓板 爬架 滤芯 饮水机 喂食器 牵引 航空箱 猫包 消毒 尿片 碗 笼 衣服 项圈 纸箱',
  食品: '粮 罐头 罐罐 罐 冻干 零食 餐 猫条 水 奶 肉 鱼 鸡 鸭 牛 虾 糕 饭 吃 猫草',
} as const satisfies WordList<string>
