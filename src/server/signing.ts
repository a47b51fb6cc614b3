import { md5 } from 'js-md5'
import { store } from '@/platform/store'

/** The signed fields of a request, made at the moment of the call. They go into no log. */
export function signedFields() {
  const s1 = store.get('userId')
  const s2 = store.get('userToken')
  const s4 = Date.now()
  return { s99: store.get('userSsid'), s1, s2, s3: md5(`${s1}${s2}${s4}`), s4 }
}
