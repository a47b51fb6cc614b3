import type { FastifyRequest } from 'fastify'
import { join } from 'node:path'
import { Store } from './database'
import { takeFolder } from './dataFolder'
import { Pictures } from './pictures'
import { randomText } from './random'
import { keepTidy } from './tidying'

export interface Settings {
  /** Folder of the database and the files. */
  dataDir: string
  /** The SMS code that counts. Without it each is random and printed to the console. */
  smsCode?: string
  /** The server's address for everybody: links that users pass on begin with it. */
  publicUrl?: string
  /** Where a newer version of the client is, and what is new in it. */
  updateUrl?: string
  updateTips?: string
  /** The stand-in for the payment service says no. */
  refusesPayments?: boolean
}

/** A row of `users`. */
export interface User {
  id: number
  mobile: string
  password: string
  nickname: string
  handle: string | null
  /** Files, "" without one. */
  avatar: string
  promotion_qr: string
  sex: string
  birth_year: string
  birth_month: string
  birth_day: string
  introduction: string
  main_business: string
  region: string
  address: string
  contact_messaging: string
  contact_qq: string
  contact_phone: string
  type: string
  grade: number
  /** What a scan of the user's card reads. */
  follow_key: string
  invitation_code: string
  orders_seen_at: number
  /** How many were tried in a row, and when the last one was. */
  wrong_passwords: number
  wrong_password_at: number
}

/** What all commands share. */
export class Service {
  readonly store: Store
  readonly pictures: Pictures
  private readonly secrets = new Map<string, string>()
  private readonly closing = new AbortController()
  private readonly tidying: Promise<void>
  private readonly letGo: () => void

  constructor(readonly settings: Settings) {
    this.letGo = takeFolder(settings.dataDir)
    try {
      this.store = new Store(join(settings.dataDir, 'hezhan.db'))
    } catch (error) {
      this.letGo()
      throw error
    }
    const files = join(settings.dataDir, 'files')
    this.pictures = new Pictures(this.store, files, () => this.secret('marks'))
    this.tidying = keepTidy(files, this.pictures, this.closing.signal)
  }

  /** Everything is in the database's file afterwards. */
  async close() {
    this.closing.abort()
    await this.tidying
    await this.pictures.finish()
    this.store.close()
    this.letGo()
  }

  /** Where the page that asks was opened: a proxy may hide it. Those of other sites have been turned away before. */
  originOf({ headers, protocol, host }: FastifyRequest) {
    return headers.origin ?? this.settings.publicUrl ?? `${protocol}://${host}`
  }

  /** Whose session the token is. */
  userOf(token: string): User | undefined {
    return this.store.get<User>('select users.* from sessions join users on users.id = user_id where token = ?', token)
  }

  findUser(
    by: 'id' | 'mobile' | 'handle' | 'follow_key' | 'invitation_code',
    value: string | number,
  ): User | undefined {
    return this.store.get<User>(`select * from users where ${by} = ?`, value)
  }

  /** Who goes by that name, at the login and when others look for them. */
  userCalled(mobileOrHandle: string): User | undefined {
    return this.store.get<User>('select * from users where mobile = ? or handle = ?', mobileOrHandle, mobileOrHandle)
  }

  /** A random text of the server's own that outlives a restart. */
  secret(name: string): string {
    let secret = this.secrets.get(name)
    if (!secret) {
      this.store.insert('secrets', { name, value: randomText() }, 'or ignore')
      secret = this.store.get<{ value: string }>('select value from secrets where name = ?', name)!.value
      this.secrets.set(name, secret)
    }
    return secret
  }
}
