import { tint } from './fabrics'
import { both } from './garment'
import { painted, piece, together, type Drawing } from './piece'

const SHIRTS = ['#c8553d', '#3f7a6c', '#d99a3a', '#5a6fb0', '#b0667a']
const HAIR = ['#3a2a22', '#22252c', '#6b4630', '#2e2018']
const SKIN = ['#f2c9a6', '#e6b48c', '#f6d3b5']

const at = (colours: string[], index: number) => colours[index % colours.length]!

/** A friendly face, filling the upper 1200 × 1200. */
export function portrait(seed: number): Drawing {
  const [shirt, hair, skin] = [at(SHIRTS, seed), at(HAIR, seed), at(SKIN, seed)]
  const isLong = seed % 2 === 1
  return together(
    painted(`<rect width="1200" height="1600" fill="${tint(shirt, 0.7)}"/>`),
    piece({
      outline: isLong ? 'M600 180Q900 180 916 520Q930 800 980 960Q800 1040 600 1030Q400 1040 220 960Q270 800 284 520Q300 180 600 180Z' : 'M600 180Q870 180 880 500Q886 660 800 740H400Q314 660 320 500Q330 180 600 180Z',
      fill: hair,
      thick: 50,
    }),
    piece({ outline: 'M500 760H700V960Q600 1060 500 960Z', fill: tint(skin, -0.12), thick: 20 }),
    piece({ outline: 'M100 1300Q130 1000 480 930Q600 1060 720 930Q1070 1000 1100 1300V1700H100Z', fill: shirt, thick: 50 }),
    both(piece({ outline: 'M480 918Q500 1000 596 1050L500 1120Q420 1020 440 940Z', fill: tint(shirt, 0.3), thick: 14 })),
    piece({ outline: 'M600 270Q830 280 822 560Q810 850 600 870Q390 850 378 560Q370 280 600 270Z', fill: skin, thick: 56 }),
    painted(
      `<g fill="#e98a72" opacity=".35"><circle cx="462" cy="660" r="46"/><circle cx="738" cy="660" r="46"/></g>
       <g fill="#2f2426"><ellipse cx="500" cy="572" rx="21" ry="26"/><ellipse cx="700" cy="572" rx="21" ry="26"/></g><g fill="#fff"><circle cx="507" cy="563" r="7"/><circle cx="707" cy="563" r="7"/></g>
       <g fill="none" stroke-linecap="round"><path d="M460 506Q500 480 540 502M660 502Q700 480 740 506" stroke="${hair}" stroke-width="15"/>
       <path d="M592 600Q580 650 606 656" stroke="${tint(skin, -0.28)}" stroke-width="11"/><path d="M520 722Q600 796 680 722" stroke="#b4574b" stroke-width="16"/></g>`,
    ),
    piece({
      outline: isLong
        ? 'M360 560Q330 220 600 210Q870 220 840 560Q800 420 700 350Q560 480 420 440Q380 480 360 560Z'
        : 'M350 540Q310 190 620 190Q880 210 850 540Q830 440 790 400Q640 420 540 340Q420 400 400 430Q360 470 350 540Z',
      fill: hair,
      thick: 34,
    }),
  )
}
