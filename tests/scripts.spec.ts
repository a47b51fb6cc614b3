/*
 * Runs older browser scripts on real pages and compares what they leave behind. The first tests
 * put pictures through `ImageOrientationFix`, the next moves a picture with mouse and fingers. The
 * rest is a table, `calls`: each `does` is sent into the page as source text and so can use just
 * its argument and the page's globals, while `finds` stays outside and may hold matchers. The last
 * test loads `a_js` once and goes through the table with a fresh body for each entry.
 */
import sharp from 'sharp'
import { BitMap } from '../src/legacy/scripts/BitMap'
import { expect, test } from './modules'
import { fingersOn } from './touch'

test('a photo taken on its side becomes an upright PNG', async ({ load }) => {
  const side = { create: { width: 40, height: 30, channels: 3, background: 'red' } } as const
  // The pixels stay 40 by 30; the tag says that they are to be turned by a quarter, which makes
  // the upright picture 30 by 40.
  const photo = await sharp(side).jpeg().withMetadata({ orientation: 6 }).toBuffer()
  const orientation = await load('orientation')
  const { before, after, picture } = await orientation.evaluate(
    async ({ ImageOrientationFix }, image) => {
      let before = 0
      const picture = await new Promise<string>((onFix) => {
        // Read right after the call, while no tags are known yet, hence 0. The second call reads
        // them inside `onFix`, when the orientation 6 is there.
        before = Object.keys(ImageOrientationFix({ image, onFix }).getExif()).length
      })
      const after = await new Promise<unknown>((resolve) => {
        const fixer = ImageOrientationFix({ image, onFix: () => resolve(fixer.getExif().Orientation) })
      })
      return { before, after, picture }
    },
    `data:image/jpeg;base64,${photo.toString('base64')}`,
  )
  expect([before, after]).toEqual([0, 6])
  const bytes = Buffer.from(picture.replace('data:image/png;base64,', ''), 'base64')
  expect(await sharp(bytes).metadata()).toMatchObject({ format: 'png', width: 30, height: 40 })
})

test('pictures of kinds that say nothing of their side become PNGs, too', async ({ load }) => {
  const bitmap = new BitMap()
  bitmap.create(3, 2, 0xff0000)
  const drawing = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="3" height="2"/>')}`
  const orientation = await load('orientation')
  // Neither a bitmap nor a drawing carries an orientation tag, so 3 by 2 has to stay 3 by 2.
  for (const image of [bitmap.toBase64(), drawing]) {
    const picture = await orientation.evaluate(
      ({ ImageOrientationFix }, image) => new Promise<string>((onFix) => ImageOrientationFix({ image, onFix })),
      image,
    )
    const png = Buffer.from(picture.replace('data:image/png;base64,', ''), 'base64')
    expect(await sharp(png).metadata()).toMatchObject({ format: 'png', width: 3, height: 2 })
  }
})

test('a picture lies where one finger or two have dropped it; a tap tilts it and puts it back at its own size', async ({
  load,
  page,
}) => {
  const gestures = await load('gestures')
  // With a listener, Playwright leaves dialogs to it; one left unanswered would block the page.
  page.on('dialog', (dialog) => dialog.accept())
  await gestures.evaluate(({ start }) => {
    document.body.innerHTML = '<div id="picture" class="imgAnimation" style="width: 300px; height: 300px">'
    start()
  })
  const picture = page.locator('#picture')
  const drag = async (x: number, y: number) => {
    await page.mouse.move(100, 100)
    await page.mouse.down()
    await page.mouse.move(100 + x, 100 + y, { steps: 5 })
    // Longer than a swipe.
    await page.waitForTimeout(300)
    await page.mouse.up()
  }
  // `boundingBox` gives x, y, width and height in this order.
  const place = async () => Object.values((await picture.boundingBox())!).map(Math.round)
  const [x, y, ...size] = await place()
  await drag(30, 20)
  await drag(10, 10)
  // Both drags start at 100, 100 and add up: 30 + 10 and 20 + 10.
  await expect.poll(place).toEqual([x! + 40, y! + 30, ...size])

  // They turn about each other; their middle moves by 20 and 50.
  const fingers = await fingersOn(page)
  // The first finger goes from 100, 150 to 170, 150 and the second from 200, 150 to 170, 250.
  // Their middle goes from 150, 150 to 170, 200, and they are 100 apart at both ends, so the size
  // stays. With the drags before, that makes 40 + 20 and 30 + 50.
  await fingers.drag(
    [
      [100, 150],
      [170, 150],
    ],
    [
      [200, 150],
      [170, 250],
    ],
  )
  await expect.poll(place).toEqual([x! + 60, y! + 80, ...size])
  await page.mouse.click(150, 150)
  await expect(picture).toHaveText(/rotate3d\(1,0,0,25deg\)/)
  await expect.poll(place).toEqual([x! + 60, y! + 80, ...size])
  // The whole class attribute is compared, so `imgAnimation` must be gone.
  await expect(picture).toHaveClass('animate')
})

type Scripts = typeof import('../src/a_js')
/** What a script does in its page, and what it then finds there. */
const calls: Record<string, { does: (scripts: Scripts) => unknown; finds: unknown }> = {
  'a title bar, whose texts are texts, and whose buttons call back': {
    does({ create_Header_top }) {
      const tapped: unknown[][] = []
      const tell =
        (name: string) =>
        (...given: unknown[]) =>
          void tapped.push([name, ...given])
      create_Header_top(document, 'bar', '<b>题', '', 'none', '', '分享', tell('back'), tell('right'))
      for (const button of document.querySelectorAll('button')) button.click()
      // Were the title read as markup, its first three characters would be missing here.
      return [document.querySelector('#order_title___')!.textContent, ...tapped]
    },
    finds: ['<b>题', ['back'], ['right']],
  },
  'the line below one of several tabs': {
    does({ changeMenuTabOnly, changeMenuTabOnly_x }) {
      // Lists all underlined tabs, so one left over from an earlier call would show as a second
      // id.
      const selected = () => [...document.querySelectorAll('.currentNavUnderline')].map(({ id }) => id)
      changeMenuTabOnly('menu2_a')
      changeMenuTabOnly('menu4_a')
      const before = selected()
      changeMenuTabOnly_x('menu', '_a', 4, 'a', 4, 'b')
      return [before, selected()]
    },
    finds: [['menu2_a'], ['menu4_a']],
  },
  'a screen that is told the texts of an item as they were written, or nothing': {
    does({ openScreen }) {
      // `escape` turns the bare percent sign into %25, which has to be undone just once. The
      // picture address isn't escaped, and its %20 has to survive.
      const item = { sp_desc: escape('满100%包邮'), sp_price: '88', sp_pic_720_arr: 'http://pictures/1%202.jpg||' }
      return [item, undefined].map((command) => openScreen({ id: 'order', page: 'order', command }).args)
    },
    finds: [{ sp_desc: '满100%包邮', sp_price: '88', sp_pic_720_arr: 'http://pictures/1%202.jpg||' }, {}],
  },
  'a panel with its title, and the texts of an item as they were written': {
    does({ fn_show_floatDiv }) {
      const item = { sp_desc: escape('满100%包邮'), share_url_of_sp: escape('http://shop/?sp=1') }
      return fn_show_floatDiv({ tipTitle: '设置规格', ...item }, null, () => {}, 'panel')!.args
    },
    finds: {
      dt: 'showFloatInit',
      tipTitle: '设置规格',
      params_: { tipTitle: '设置规格', sp_desc: '满100%包邮', share_url_of_sp: 'http://shop/?sp=1' },
    },
  },
  'a tap that goes no further, whether or not it is handed on': {
    does({ stopBubble_owner }) {
      const tab = document.querySelector('i')!
      const heard: string[] = []
      document.body.onclick = () => void heard.push('page')
      // First it is called without the event, then it is the handler itself and is given it.
      for (const stop of [() => stopBubble_owner(), stopBubble_owner]) {
        tab.onclick = stop
        tab.click()
      }
      return heard
    },
    finds: [],
  },
  'a payment that is tried again as soon as it has failed': {
    does: ({ doPayStart }) =>
      new Promise((resolve) => {
        let tries = 0
        const pay = () => doPayStart({ pt_ch: { id: 'wxpay', serviceReady: true }, pt_order: '', cbYes: resolve, cbNo })
        // Pays again from inside the failure callback. The first failure makes `tries` 1 and
        // starts the second payment, whose failure makes it 2 and ends the promise; if that second
        // payment were ignored, the promise would stay open.
        const cbNo = () => (++tries < 2 ? pay() : resolve(tries))
        pay()
      }),
    finds: 2,
  },
  'a picture, shown once however often its element loads': {
    async does({ lazyloadX }) {
      const image = document.querySelector('img')!
      let shown = 0
      const load = () => lazyloadX(image, '', () => shown++)
      // Two calls while the picture is still loading, then one after them; together they may call
      // back once.
      await Promise.all([load(), load()])
      await load()
      return [shown, image.src.endsWith('/picture.png')]
    },
    finds: [1, true],
  },
  'fetched pictures in their slots': {
    async does({ Module_Download_SingleOriginalPic___ifErrorShow___then_downloadJPG_YaSuoPic: slots }) {
      const [imgObj, liObj] = [document.querySelector('img')!, document.querySelector('li')!]
      const fetch = (imgSrc: string, j: number) =>
        new Promise((cb) => slots.createNew({ imgSrc, j, imgObj, liObj, pre_fn: () => {}, cb }).startDownload())
      // Slot 0 fails and slot 8 succeeds, and both call back, with `this_j` one higher: 1 and 9.
      // Just the last of the nine places gets a path, and the first result still has its own empty
      // array after the second fetch.
      const results = [await fetch('/missing.png', 0), await fetch('/picture.png', 8)]
      return [...results, liObj.className, imgObj.dataset.compare]
    },
    finds: [
      { this_j: 1, this_pluginGetStringArrayArgu_arr: Array(9).fill('') },
      { this_j: 9, this_pluginGetStringArrayArgu_arr: [...Array(8).fill(''), expect.stringMatching(/^_downloads/)] },
      'li_pic_show',
      expect.stringMatching(/^_downloads/),
    ],
  },
  'a picked picture in the first free place, and nothing after the last': {
    async does({ Module_ZhunBeiPic }) {
      const picked = URL.createObjectURL(await (await fetch('/picture.png')).blob())
      const uploadImgPathArr = ['taken', '', '']
      const given = { path_files: [picked], uploadImgPathArr, picfrom: 'gallery', pre_fn: () => {} }
      const results: number[] = []
      for (const kki of [0, 1]) {
        // One picture was picked, so `kki` 0 puts it at index 1, the first empty place, and `kki`
        // 1 is past the end and calls nothing back. The array is filled in place, which is why it
        // can be searched afterwards.
        await Module_ZhunBeiPic.createNew({ ...given, kki, cb: ({ this_kki }) => results.push(this_kki) }).startMo()
      }
      return [results, uploadImgPathArr.indexOf(picked)]
    },
    finds: [[0], 1],
  },
}

test('older scripts call the client by name, and get what they wait for', async ({ load, page }) => {
  const picture = await sharp({ create: { width: 3, height: 2, channels: 3, background: 'red' } })
    .png()
    .toBuffer()
  await page.route('**/picture.png*', (route) => route.fulfill({ contentType: 'image/png', body: picture }))
  await page.route('**/missing.png*', (route) => route.fulfill({ status: 404 }))
  const scripts = await load('a_js')
  for (const [name, { does, finds }] of Object.entries(calls)) {
    await test.step(name, async () => {
      // The module and what it remembers last through the steps; these elements don't.
      await page.evaluate(() => {
        const tabs = [1, 2, 3, 4].map((tab) => `<i id="menu${tab}_a"></i>`)
        document.body.innerHTML = `<div id="bar"></div>${tabs.join('')}<li class="li_pic_hide"><img data-src="/picture.png"></li>`
      })
      expect(await scripts.evaluate(does)).toEqual(finds)
    })
  }
})
