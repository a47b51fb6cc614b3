/**
 * Turns a text table, one business per line with its kinds behind the colon, into a two-level list
 * of values and titles. Values come from positions, so new entries belong at the end of the table
 * or of their line.
 */
const BUSINESSES = `
服饰鞋包: 女装 男装 内衣家居服 女鞋 男鞋 女包 男包 围巾帽子手套 箱包
美妆护肤用品: 护肤 彩妆 香水 美发护发 身体护理 美容工具
食品生鲜水果: 水果 零食 茶叶 酒水饮料 粮油调味 肉禽蛋 海鲜水产 保健食品
家居及生活用品: 家纺 厨房用品 收纳清洁 灯具 家具 装饰摆件
文化娱乐: 图书 文具 乐器 玩具模型 手工
母婴亲子: 童装 童鞋 奶粉辅食 尿裤湿巾 孕产用品 儿童玩具
首饰配饰: 项链 耳饰 手链手镯 戒指 手表 眼镜 发饰
本地生活服务: 家政 维修 摄影 鲜花 洗衣
数码家电: 手机 手机配件 电脑 影音 小家电 大家电
虚拟商品: 话费流量 会员卡券 课程
五金机电办公用品: 五金工具 电工电料 办公用品 安防
运动户外用品: 运动服饰 运动鞋 健身器材 户外装备 骑行
餐饮: 快餐 火锅烧烤 甜品饮品 烘焙
丽人健身: 美发 美甲 美容 瑜伽健身
旅游及出行服务: 酒店民宿 景点门票 线路 租车
汽车: 汽车用品 汽车配件 保养
休闲娱乐服务: 棋牌 影院 温泉足疗 亲子乐园
其它: 其它`

/** What merchants deal in, and below it what an item can be: fixed data. A value, once given, stays. */
export const businesses = BUSINESSES.trim()
  .split('\n')
  .map((line, index) => {
    const [text, kinds] = line.split(': ') as [string, string]
    const value = index + 1
    const children = kinds.split(' ').map((kind, at) => ({ value: String(value * 100 + at + 1), text: kind }))
    return { value: String(value), text, children }
  })

/**
 * Finds top-level businesses only; the value of a kind gives "".
 */
export const businessName = (value: string) => businesses.find((business) => business.value === value)?.text ?? ''
