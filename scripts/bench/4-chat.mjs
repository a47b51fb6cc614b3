/**
 * Replaces the talk between users 1 and 3 with numbered messages, then measures how soon the
 * newest one is in view, how long it takes to scroll back to the first, and how smoothly the
 * loaded list scrolls. The numbers in the texts tie the parts together: the code in the page knows
 * the newest and the oldest message by how their text begins. The talk is written before the
 * sign-in, since the conversation is found by its newest message.
 */
const MESSAGES = 2010

/** A talk of many months: opened, read back to its beginning, and scrolled from there at the speed of a quick thumb. */
export default async function chat({ signedIn, fill, fling }) {
  await fill(talk)

  const { page } = await signedIn()
  await page.evaluate(() => void window.client.openPage('tab-xiaoxi_', 'refreshNowInit', {}))
  const row = page.locator('[data-screen=tab-xiaoxi_] .conversation').filter({ hasText: `第 ${MESSAGES} 条` })
  await row.waitFor()
  await page.waitForTimeout(1000)

  const opened = await row.evaluate(
    (button, newest) =>
      new Promise((resolve) => {
        const { fetch } = window
        let answered
        // Wraps the page's own fetch to note when the latest messages are answered; `??=` keeps a
        // later answer from moving that time.
        window.fetch = async (address, options) => {
          const answer = await fetch(address, options)
          if (String(options?.body).includes('dt=getWoDeIMdetail_latest')) answered ??= performance.now()
          return answer
        }
        // The newest message counts once its lower edge is more than 50 pixels above the window's.
        const isSeen = (text) =>
          text.textContent.startsWith(newest) && text.getBoundingClientRect().bottom < innerHeight - 50
        const look = (now) => {
          if ([...document.querySelectorAll('.str')].some(isSeen)) resolve(now - answered)
          else requestAnimationFrame(look)
        }
        button.click()
        requestAnimationFrame(look)
      }),
    `第 ${MESSAGES} 条`,
  )

  const list = page.locator('[data-screen=tab-xiaoxi-im___] .scroller')
  const first = list.locator('.str').first()
  const start = Date.now()
  do {
    // A target above the top is cut to 0. The blank after the 1 matters to the loop's end: "第 10
    // 条" does not begin with "第 1 条".
    await list.evaluate((element) => element.scrollTo(0, element.scrollTop - 400))
  } while (!(await first.textContent()).startsWith('第 1 条'))
  const loaded = (Date.now() - start) / 1000

  await page.waitForTimeout(1000)
  const frames = await fling(list, 'them')
  await page.context().close()
  return [
    { what: 'From the answer to the newest message of a chat', value: opened, unit: 'ms', limit: 300 },
    { what: `Reading back ${MESSAGES} messages, ten an answer`, value: loaded, unit: 's' },
    ...frames,
  ]
}

/** Between the reseller and the clothing shop, with a picture now and then. */
function talk(store) {
  const { file } = store.get('select file from item_pictures limit 1')
  const now = Date.now()
  store.together(() => {
    store.run('delete from messages where sender in (1, 3) and receiver in (1, 3)')
    for (let number = 1; number <= MESSAGES; number++) {
      // Numbers 5, 25, 45 and so on are pictures without text. Neither 1 nor MESSAGES may be among
      // them, because both are looked for by their text: 2010 % 20 is 10.
      const isPicture = number % 20 === 5
      store.insert('messages', {
        sender: number % 3 ? 1 : 3,
        receiver: number % 3 ? 3 : 1,
        type: isPicture ? '2' : '1',
        text: isPicture ? '' : `第 ${number} 条${'，这款还有货吗'.repeat(number % 7)}`,
        file: isPicture ? file : '',
        created_at: now - (MESSAGES - number) * 60_000,
      })
    }
  })
}
