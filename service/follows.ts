import { refuse } from './commands'
import type { Service } from './service'

/** Gives whether the follow has to wait for the followed user's approval. A repeat changes nothing. */
export function follow(service: Service, follower: number, followed: number): boolean {
  const { store } = service
  if (follower === followed) refuse('不能关注自己')
  const setting = store.get<{ fenXiaoShenHe: string }>('select fenXiaoShenHe from settings where user_id = ?', followed)
  if (!setting) refuse('没有找到这个用户')
  const in_force = setting.fenXiaoShenHe === '1' ? 0 : 1
  store.insert('follows', { follower, followed, in_force, created_at: Date.now() }, 'or ignore')
  return !isFollowing(service, follower, followed)
}

/** Whether the follow is in force. */
export const isFollowing = ({ store }: Service, follower: number, followed: number) =>
  Boolean(
    store.get('select 1 as yes from follows where follower = ? and followed = ? and in_force = 1', follower, followed),
  )

/** Whoever follows another user, is followed or was written to by them may write to them. */
export const isContact = (service: Service, user: number, other: number) =>
  isFollowing(service, user, other) ||
  isFollowing(service, other, user) ||
  Boolean(service.store.get('select 1 as yes from messages where sender = ? and receiver = ? limit 1', other, user))

/**
 * Which items the viewer finds in shops; the value is the viewer. A shop that approves its followers shows them to those,
 * and to whomever it follows or has asked to.
 */
export const ARE_SHOWN = `(
  not exists (select 1 from settings where user_id = items.user_id and fenXiaoShenHe = '1')
  or exists (select 1 from users as viewer where id = ? and (
    id = items.user_id
    or exists (select 1 from follows where follower = viewer.id and followed = items.user_id and in_force = 1)
    or exists (select 1 from follows where follower = items.user_id and followed = viewer.id)
  ))
)`
