/** Frame types of the messages to and from clip-on monitors. */
export enum FRAMETYPE {
  ack,
  post,
  request,
  response,
}

export interface Meaning {
  code: string
  msg: string
}
const meanings = (entries: [key: number, code: string, msg: string][]): Record<number, Meaning> =>
  Object.fromEntries(entries.map(([key, code, msg]) => [key, { code, msg }]))

/** Status codes in the monitor's answers to requests. The texts are the maker's own. */
export const responseCode = meanings([
  [0, '0x00', '成功'],
  [1, '0x01', '错误的消息类型'],
  [2, '0x02', '参数错误'],
  [3, '0x03', '数据库异常'],
  [4, '0x04', '用户名错误'],
  [5, '0x05', '密码错误'],
  [6, '0x06', '没有权限'],
  [7, '0x07', '未激活'],
  [8, '0x08', '设备ID错误'],
  [9, '0x09', '未绑定'],
  [10, '0x0A', '未登录'],
  [11, '0x0B', '数据不存在'],
  [12, '0x0C', '升级包硬件不匹配'],
  [13, '0x0D', '升级包校验错误'],
  [14, '0x0E', '概要信息不存在'],
  [15, '0x0F', '没有正确的出厂信息'],
  [255, '0xFF', '未知错误'],
])

/** Status codes with which both sides acknowledge a frame. */
export const ackCode = meanings([
  [0, '0x00', '成功'],
  [1, '0x01', '帧类型错误'],
  [2, '0x02', '帧长度错误'],
  [3, '0x03', '帧校验错误'],
  [4, '0xFF', '未知错误'],
])

/** The states in live data (item type 2). */
export const gatherCode = meanings([
  [0, '0x00', '一切正常'],
  [1, '0x01', '初始化状态'],
  [2, '0x02', '呼吸暂停'],
  [3, '0x02', '心跳暂停'],
  [4, '0x03', '体动'],
  [5, '0xFF', '离床'],
  [6, '0xFF', '翻身'],
])
