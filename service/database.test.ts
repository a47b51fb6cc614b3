/*
 * Checks that databases made by earlier steps are brought up to date without loss, and that the
 * result is still quick to search. makeOld builds such a database from the first step alone;
 * opening it again with a longer list runs what is new. The last test does this under a running
 * server and examines the SQL that its commands send.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { commands } from '../src/server/commands'
import { Store } from './database'
import { DataFolderError } from './dataFolder'
import { STEPS } from './schema'
import { testServer } from './testServer'

/** A database of before the steps were counted. */
function makeOld(path: string, tables: string) {
  const store = new Store(path, [tables])
  // Store has just set the version to 1. Back at 0, the next opening runs the first step again, on
  // tables that exist already.
  store.run('pragma user_version = 0')
  return store
}

test('an earlier database gets what is new, once, and keeps its data; a step that fails leaves no half', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'hezhan-database-'))
  const path = join(folder, 'notes.db')
  // Because of "if not exists", running this step a second time does no harm.
  const steps = ['create table if not exists notes (id integer primary key, text text not null)']
  const old = makeOld(path, steps[0]!)
  old.insert('notes', { text: '旧的' })
  old.close()

  steps.push("alter table notes add column colour text not null default 'red'")
  // The first round runs both steps and sets the version to 2. The second must run none, as adding
  // the column again would fail.
  for (const text of ['新的', '更新的']) {
    const store = new Store(path, steps)
    store.insert('notes', { text })
    store.close()
  }
  // The first half of this step works and the second fails, because notes exists. The error must
  // take back the table half and leave the version at 2.
  expect(() => new Store(path, [...steps, 'create table half (id); create table notes (id)'])).toThrow(DataFolderError)
  // Would fail if the table half were still there from the attempt before.
  const store = new Store(path, [...steps, 'create table half (id)'])
  expect(store.all('select text, colour from notes')).toEqual(
    ['旧的', '新的', '更新的'].map((text) => ({ text, colour: 'red' })),
  )
  store.close()
  await rm(folder, { recursive: true })
})

test('what an earlier database has keeps its number, and the number of what is deleted goes to nothing else', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'hezhan-database-'))
  const path = join(folder, 'hezhan.db')
  const old = makeOld(path, STEPS[0]!)
  const [user_id, created_at, name] = [3, 1, '冬装']
  old.insert('users', { id: 3, mobile: '1', password: '', follow_key: '', invitation_code: '', created_at })
  old.insert('items', { id: 5, user_id, kind: '1', created_at, refreshed_at: 1 })
  const place = { post_code: '', province: '广东省', city: '', district: '', street: '', address: '' }
  const rows = {
    consignees: { id: 7, user_id, name, phone: '1', ...place, is_default: 1 },
    categories: { id: 8, user_id, name },
    specs: { id: 9, user_id, name },
    spec_values: { id: 10, spec_id: 9, name },
    forwards: { id: 11, user_id, item_id: 5, device: '', version: '', created_at },
  }
  // Foreign keys are on by now, so the order of rows matters: specs has to come before
  // spec_values, which refers to it.
  for (const [table, row] of Object.entries(rows)) old.insert(table, row)
  old.insert('item_categories', { item_id: 5, category_id: 8 })
  old.close()

  const store = new Store(path)
  for (const [table, row] of Object.entries(rows)) {
    expect(store.all(`select * from ${table}`)).toEqual([row])
    // With null as its id, SQLite chooses the number itself.
    const next = { ...row, id: null }
    const number = store.insert(table, next)
    store.run(`delete from ${table} where id = ?`, number)
    // By default SQLite gives the highest number present plus one. For consignees, with 7 kept and
    // 8 deleted, that would be 8 again, and whatever still names the old 8 would mean the new row.
    expect(store.insert(table, next), table).toBeGreaterThan(number)
  }
  expect(store.all('select * from item_categories')).toEqual([{ item_id: 5, category_id: 8 }])
  // The link to category 8 has survived the steps, and foreign keys are enforced again after them.
  expect(() => store.run('delete from categories where id = 8')).toThrow(/FOREIGN KEY/)
  store.close()
  await rm(folder, { recursive: true })
})

const server = testServer((dataDir) => makeOld(join(dataDir, 'hezhan.db'), STEPS[0]!).close())

test('in an earlier data folder, too, nobody’s own things are looked for among everybody’s', async () => {
  const asked = new Map<string, () => { detail: string }[]>()
  for (const name of ['get', 'all'] as const) {
    const own = Store.prototype[name]
    vi.spyOn(Store.prototype, name).mockImplementation(function (this: Store, sql, ...values) {
      // Kept as a function, to be called after the spies are gone; otherwise the explain queries
      // would be recorded as well. The same SQL asked again replaces the entry, with its latest
      // values.
      asked.set(sql, () => this.all(`explain query plan ${sql}`, ...values))
      return own.call(this, sql, ...values) as never
    })
  }
  const session = await server.login('zhuanzhuan')
  const about = { spId: 1, sp_id: 1, isGzUserId: 1, imUserId: 1, orderId: 1, wode_im_id: 1 }
  // The replies don't matter here. Asking for each command from both sides is meant to bring out
  // as many different queries as possible.
  for (const [dt, { script }] of Object.entries(commands))
    for (const [dw1, side] of [
      ['guanzhu', 'order_type_receiver'],
      ['zhuanfa', 'order_type_sender'],
    ] as const)
      await server.ask(script, { ...session, ...about, dw1, orderType_sender_or_receiver: side, dt })
  vi.restoreAllMocks()

  const searches = [...asked].filter(([sql]) => sql.startsWith('select'))
  // Guards against an empty success: if the commands reached hardly any query, the check below
  // would prove nothing.
  expect(searches.length).toBeGreaterThan(50)
  // New goods, merchants and the service's messages are everybody's.
  const slow = searches.filter(([, plan]) =>
    plan().some(({ detail }) => /^SCAN (?!items|users|system_messages)/.test(detail)),
  )
  // Comparing the SQL itself makes a failure show which queries read a whole table.
  expect(slow.map(([sql]) => sql)).toEqual([])
})
