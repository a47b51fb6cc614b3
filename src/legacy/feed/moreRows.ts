/*
 * Lists the sheet's rows by scope, menu, tab, kind and owner. The conditions overlap, so narrow
 * rows stand before wider ones: an own 'wode' item of kind '2' under 'suoyou' would also match the
 * row that offers the export.
 */
import { COPY, EDIT, EXPORT, MESSAGE, type MoreRow, ORDER, strangersRow, TO_TOP } from '@/feed/moreSheet'

const ownPost = [TO_TOP, COPY, EDIT]
/**
 * Only this one of the two has the export.
 */
const ownItem = [TO_TOP, COPY, EXPORT, EDIT]

/** The older feed's sheet: it offers the export, too. */
export const moreRows: MoreRow[] = [
  { when: { scope: 'shoucang', isOwn: true, tab: 'suoyou', kind: '2' }, offers: ownPost },
  { when: { scope: 'shoucang', isOwn: true, tab: 'suoyou' }, offers: ownItem },
  { when: { scope: 'shoucang', isOwn: true }, offers: ownPost },
  { when: { menu: 'wode', isOwn: true, tab: 'dongtai' }, offers: ownPost },
  { when: { menu: 'wode', isOwn: true, tab: 'suoyou', kind: '2' }, offers: ownPost },
  { when: { menu: 'wode', isOwn: true }, offers: ownItem },
  strangersRow,
  { when: { tab: 'dongtai' }, offers: [MESSAGE, COPY] },
  { when: { tab: 'suoyou', kind: '2' }, offers: [MESSAGE, COPY] },
  { when: {}, offers: [ORDER, MESSAGE, COPY, EXPORT] },
]
