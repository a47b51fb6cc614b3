import { expect, type Page } from '@playwright/test'
import { openPage, screenOf } from './openPage'

/** Opens the chat with that user from the list of conversations. */
export async function openChat(page: Page, name: string) {
  await openPage(page, 'tab-xiaoxi_', 'refreshNowInit', {}, 'tab-xiaoxi_')
  await page.getByRole('button', { name }).tap()
  const chat = screenOf(page, 'tab-xiaoxi-im___')
  await expect(chat.getByRole('heading', { name: `与 ${name} 对话` })).toBeVisible()
  return chat
}
