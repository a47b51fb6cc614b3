import { addUser } from '../accounts'
import { follow } from '../follows'
import type { Service } from '../service'

const USERS = [
  { mobile: '13800000001', handle: 'yipin', nickname: '衣品工厂店', type: '2', region: '广东省 广州市' },
  { mobile: '13800000002', handle: 'nanhu', nickname: '南湖鞋包批发', type: '2', region: '浙江省 温州市' },
  { mobile: '13800000003', handle: 'zhuanzhuan', nickname: '转转小店', region: '上海市' },
  { mobile: '13800000004', handle: 'xinshou', nickname: '新手小店', region: '' },
]

/** Fills an empty database with something to try the client on. */
export function fillIn(service: Service) {
  const { store } = service
  if (store.get('select id from users limit 1')) return
  store.together(() => {
    const [yipin, nanhu, zhuanzhuan] = USERS.map((user) => addUser(service, { ...user, password: 'demo123' }))
    follow(service, zhuanzhuan!, yipin!)
    follow(service, zhuanzhuan!, nanhu!)
    store.run("update settings set fenXiaoShenHe = '1' where user_id = ?", yipin!)
  })
}
