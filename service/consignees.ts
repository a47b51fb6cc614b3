/*
 * Keeps the consignees of the calling user, and answers the commands that list, add, change and
 * delete them. Fields under the client's names become columns in save, and consigneeRecord turns
 * rows back into those names. Changes and deletions get their id through findOwn, which refuses
 * another user's row just as it refuses a missing one.
 */
import { type Call, type Commands, done, refuse } from './commands'
import type { Row } from './database'

interface Consignee extends Row {
  id: number
  is_default: number
}

function consigneeRecord(row: Consignee) {
  const record = {
    shr_id: row.id,
    shr_xingming: row.name,
    shr_dianhua: row.phone,
    you_bian: row.post_code,
    shr_sheng: row.province,
    shr_shi: row.city,
    shr_qu: row.district,
    shr_jiedao: row.street,
    shr_dizhi: row.address,
    is_mo_ren: row.is_default ? '1' : '',
  }
  // The JSON text is made before it is added, so it holds the ten fields above and not itself.
  return { ...record, shr_stringify: JSON.stringify(record) }
}

const findOwn = (call: Call, id: number) =>
  call.store.get<Consignee>('select * from consignees where id = ? and user_id = ?', id, call.user().id)?.id ??
  refuse('没有找到这个收货人')

function save(call: Call, id?: number) {
  const user = call.user()
  const consignee = {
    name: call.text('shr_xingming').trim() || refuse('请填写收货人姓名'),
    phone: call.text('shr_dianhua').trim() || refuse('请填写收货人电话'),
    post_code: call.text('you_bian'),
    province: call.text('shr_sheng'),
    city: call.text('shr_shi'),
    district: call.text('shr_qu'),
    street: call.text('shr_jiedao'),
    address: call.text('shr_dizhi'),
    is_default: call.text('is_mo_ren') === '1' ? 1 : 0,
  }
  // The first one is the default in any case.
  if (!call.store.count('consignees where user_id = ?', user.id)) consignee.is_default = 1
  // When findOwn refuses an id in here, the old default has already been cleared. The transaction
  // takes that back, so a refused change leaves the user's default as it was.
  call.store.together(() => {
    // This has to come before the write: afterwards it would clear the mark of the new default as
    // well.
    if (consignee.is_default) call.store.run('update consignees set is_default = 0 where user_id = ?', user.id)
    if (id === undefined) call.store.insert('consignees', { ...consignee, user_id: user.id })
    else call.store.update('consignees', findOwn(call, id), consignee)
  })
  return done({ msg: '已保存' })
}

export const consignees: Commands = {
  at_shouhuoren: {
    getAllShouHuoRen(call) {
      const rows = call.store.all<Consignee>(
        'select * from consignees where user_id = ? order by is_default desc, id desc',
        call.user().id,
      )
      return done({ c: rows.length, shr: rows.map(consigneeRecord) })
    },

    add_shouhuoren: (call) => save(call),
    update_shouhuoren: (call) => save(call, call.number('update_shr_id')),

    del_shouhuoren(call) {
      call.store.run('delete from consignees where id = ?', findOwn(call, call.number('shr_id')))
      return done({ msg: '已删除' })
    },
  },
}
