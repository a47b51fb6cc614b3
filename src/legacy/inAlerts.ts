import { showMyAlert1 } from '@/platform/dialogs'

/** Some older screens say in a dialog what others say in passing. */
export const inAlerts = (refused: string, failed: string) => ({
  refused: () => showMyAlert1(refused),
  failed: () => showMyAlert1(failed),
})

/** An item or a follow could not be changed. */
export const NOT_DONE = inAlerts('操作没有成功, 再试一下吧', '网络连接故障, 重新试一下2')
