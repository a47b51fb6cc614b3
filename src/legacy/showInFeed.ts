import { tellPage } from '@/openPage'
import type { Scope } from '@/server/records'

/** Shows the items of another scope in the feed. The own ones can be edited there. */
export const showInFeed = (dw1: Scope) => tellPage('tab-kanxinkuan', 'refreshNowX_fromFaBu', { dw: 'zuixin', dw1 })
