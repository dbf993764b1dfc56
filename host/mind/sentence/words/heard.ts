/** Words of this house that phones often get wrong: two characters or more, told apart by their sound. */
export const heard = `缅因猫 体重 猫砂 猫粮 罐头 冻干 猫条 剪指甲 剪了指甲 指甲 大便 小便 软便 疫苗 打疫苗 驱虫 内驱 外驱 驱虫药 绝育 呕吐 拉稀 拉肚子 尿血 便血 牙龈 抽搐 喷嚏 打喷嚏 耳螨 猫瘟 猫癣 猫藓 洗澡 梳毛 刷牙
 羊奶 鸡胸 鸡胸肉 砂盆 猫砂盆 布偶 英短 美短 橘猫 益生菌 化毛膏 营养膏 逗猫棒 餐包 猫三联 狂犬 尿团 尿闭 尿不出 尿不出来 猫窝 铲屎 滤芯 蒙脱石散 布洛芬 巧克力 蟑螂 干粮 湿粮 主食罐 伊丽莎白圈 眼药水 碘伏 膨润土 豆腐砂 猫抓板 猫爬架 饮水机`

/** What has the sound of one of them, and is meant as it stands. */
export const meantSo = '数猫 毛量 去冲 大变样 大变化 大变身 求求 不顶 猫闻 迪弗'
