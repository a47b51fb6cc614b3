import { useEventBus } from '@vueuse/core'
import type { Id, ImRecord, MyDetailRecord, ShrRecord, SpRecord } from '@/server/records'

/** What has happened that other screens show. Whoever did it tells it once, and needn't know who shows it. */
export interface Facts {
  /** `now`: what is new of it, where that is known. Otherwise whoever shows the item asks the server. */
  itemChanged: { id: Id; now?: Partial<SpRecord> }
  itemGone: { id: Id }
  /** A new item stands in the own shop. */
  itemPublished: object
  /** The user has forwarded an item: it stands among their forwards, once more if it did before. */
  forwarded: object
  /** An item of the own forwards, with the record that has been removed. */
  forwardGone: SpRecord
  /** Whom the user follows. Whoever shows a QR card has no number. "waits": they have yet to let the user in. */
  followsChanged: { merchant?: Id; follow?: 'no' | 'waits' | 'yes' }
  /** The user has removed a follower. */
  followerGone: { id: Id }
  /** The user has let somebody in who waited for it, or ignored them. Without a number it was done on another phone. */
  applicantDecided: { id?: Id }
  /** The user's own record. `now`: what is new of it, as above. */
  profileChanged: { now?: Partial<MyDetailRecord> }
  /** An address of the user's book. `now`: as it is; nothing after it was removed. */
  addressChanged: { id: Id; now?: ShrRecord }
  /** One was added or corrected, or may have been: the answer got lost. */
  addressSent: object
  /** The user's specifications, or their values. */
  specificationsChanged: object
  /** Messages were sent, or read. */
  conversationsChanged: object
  /** How many messages are unread, each time that the server was asked for it. */
  unreadCounted: { count: number }
  /** The user has asked a merchant about an item: that is a message, too, though not from their chat. */
  merchantAsked: ImRecord
  signedIn: object
}

type FactName = keyof Facts

export const tellFact = <Name extends FactName>(name: Name, fact: Facts[Name]) =>
  useEventBus<Facts[Name]>(name).emit(fact)

/** The listener ends with the screen that it belongs to. What goes wrong in it doesn't keep the fact from the others. */
export function onFact<Name extends FactName>(name: Name, listener: (fact: Facts[Name]) => unknown) {
  useEventBus<Facts[Name]>(name).on((fact) => {
    try {
      listener(fact)
    } catch (error) {
      console.error(`At ${name}:`, error)
    }
  })
}
