/*
 * Asks the server for the count, and asks again when the page opened from here closes, as it may
 * have changed there.
 */
import { ref } from 'vue'
import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { openPage } from '@/openPage'
import { useAsk } from '@/server/send'

/** How many followers wait for the user's approval, and the way to them. */
export function useWaiting() {
  const ask = useAsk()
  const waiting = ref(0)

  async function countWaiting() {
    const reply = await ask('getWoDeDaiYanzheng_x', {}, { failed: '网络连接故障, 重新试一下..' })
    // Without `c` the former count stays; a text that is no number counts as 0.
    if (reply?.c !== undefined) waiting.value = Number(reply.c) || 0
  }

  function toDaiYanZheng() {
    if (check_if_logined() === 'no') return void gotoLogin()
    openPage('dai_yan_zheng', 'refreshNow', {}).on('close', countWaiting)
  }

  return { waiting, countWaiting, toDaiYanZheng }
}
