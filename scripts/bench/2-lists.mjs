/**
 * Fills the clothing shop with copied items, loads the feed in two stages and takes the page's
 * memory after each, so that the ratio shows how far it grows with the number of cards. The full
 * list is scrolled for its frame times before the second memory figure, and a tap on a tab is
 * timed last. The copies have to be in the database before the feed is opened.
 */
const CARDS = 1000

/** A long evening of scrolling: all cards loaded, then from one end to the other at the speed of a quick thumb. */
export default async function lists({ signedIn, fill, memory, fling }) {
  await fill(publishMore)

  const { page, devtools } = await signedIn()
  await page.locator('#defaultTab').click()
  const feed = page.locator('[data-screen=tab-kanxinkuan]')
  await feed.locator('article').first().waitFor()

  const requests = { pages: 0 }
  // Listening starts once the first cards are there, so their answer is not counted: at 20 cards
  // an answer, 100 cards need 100 / 20 - 1 = 4 more, and 1000 need 49. Both are totals, so the
  // second call waits for 45.
  page.on('response', (response) => (requests.pages += response.url().endsWith('at_get_20161129.php')))
  const loadPages = async (pages) => {
    while (requests.pages < pages) {
      await feed.locator('.paged-scroller').evaluate((list) => list.scrollTo(0, list.scrollHeight))
      await page.waitForTimeout(50)
    }
    await page.waitForTimeout(1000)
  }
  await loadPages(100 / 20 - 1)
  const few = await memory(devtools)
  await loadPages(CARDS / 20 - 1)

  const frames = await fling(feed.locator('.paged-scroller'), `${CARDS} cards`)
  const many = await memory(devtools)

  // From the answer's last byte to the frame that shows another first card.
  const shown = await feed.getByRole('button', { name: '商品', exact: true }).evaluate(
    (tab) =>
      new Promise((resolve) => {
        const first = () => document.querySelector('[data-screen=tab-kanxinkuan] article')?.id
        const before = first()
        // Otherwise `find` would meet an answer from the scrolling, and a full buffer would take
        // in no new entry.
        performance.clearResourceTimings()
        const look = (now) => {
          const answer = performance
            .getEntriesByType('resource')
            .find(({ name }) => name.endsWith('at_get_20161129.php'))
          if (answer && first() && first() !== before) resolve(now - answer.responseEnd)
          else requestAnimationFrame(look)
        }
        tab.click()
        requestAnimationFrame(look)
      }),
  )
  await page.context().close()

  return [
    ...frames,
    { what: 'Memory after them, against after 100 cards', value: many / few, unit: 'times', limit: 1.5 },
    { what: 'From the answer to the new list after a tap on a tab', value: shown, unit: 'ms', limit: 100 },
  ]
}

/** Copies the clothing shop's items until there are enough. */
function publishMore(store) {
  const columns = 'user_id, kind, name, description, price, number, tags, created_at, refreshed_at'
  store.together(() => {
    const items = store.all('select id from items where user_id = 1 and deleted = 0')
    // Goes round the items read above: with 7 of them, made = 9 copies items[2] and dates it 9
    // seconds earlier.
    for (let made = 0; made < CARDS + 100; made++) {
      const { id: source } = items[made % items.length]
      const { id } = store.run(
        `insert into items (${columns}) select user_id, kind, name, description, price, number, tags, created_at - ?, refreshed_at - ? from items where id = ?`,
        made * 1000,
        made * 1000,
        source,
      )
      store.run('insert into item_pictures select ?, slot, file, size from item_pictures where item_id = ?', id, source)
    }
  })
}
