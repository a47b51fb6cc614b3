import type { ServerReply } from './ask'

/** One page of a server list: `c` records, in fields named by the list's prefix and their number: `sp0`, `sp1`, … */
export interface ListReply extends ServerReply {
  /** None: there is nothing, or nothing after the page before. */
  c?: number | string
  [field: string]: unknown
}

export const recordsOf = <Row>(reply: ListReply, prefix: string) =>
  Array.from({ length: Number(reply.c) || 0 }, (_, index) => reply[`${prefix}${index}`] as Row | undefined).filter(
    (row) => row != null,
  )
