import sharp from 'sharp'
import { bags } from './bags'
import { clothes } from './clothes'
import { fabrics, tint } from './fabrics'
import { backdrop, daylight, lightDefs } from './light'
import type { Recipe } from './recipe'
import { scenes } from './scenes'
import { shoes } from './shoes'
import { views } from './views'

const drawings = { ...clothes, ...shoes, ...bags, ...scenes }

const jpeg = (svg: string) => sharp(Buffer.from(svg)).jpeg({ quality: 88 }).toBuffer()

/** A JPEG of 1200 × 1600 pixels. */
export function drawGoods(recipe: Recipe): Promise<Buffer> {
  const cloths: string[] = []
  const draw = (colour: string) => {
    const id = `cloth${cloths.length}`
    cloths.push(fabrics[recipe.pattern](colour).replace('id="cloth"', `id="${id}"`))
    return drawings[recipe.goods]!({ ...recipe, colour }).replaceAll('url(#cloth)', `url(#${id})`)
  }
  const goods = views[recipe.view](draw, recipe, recipe.goods in clothes)
  return jpeg(`<svg xmlns="http://www.w3.org/2000/svg" width="1200" height="1600">
    <defs>${lightDefs}${fabrics[recipe.pattern](recipe.colour)}${cloths.join('')}</defs>
    ${backdrop(recipe.background, recipe.colour)}${goods}${daylight}</svg>`)
}

const SHIRTS = ['#e5432e', '#3f7a6c', '#d99a3a', '#5a6fb0']
const HAIR = ['#3a2a22', '#22252c', '#6b4630', '#2e2018']

/** A friendly face, 480 pixels square. */
export function drawAvatar(seed: number): Promise<Buffer> {
  const [shirt, hair] = [SHIRTS[seed % 4]!, HAIR[seed % 4]!]
  const long = seed % 2 ? '<path d="M128 214C110 330 120 380 150 400H330C360 380 370 330 352 214Z"/>' : ''
  return jpeg(`<svg xmlns="http://www.w3.org/2000/svg" width="480" height="480">
    <rect width="480" height="480" fill="${tint(shirt, 0.72)}"/><g fill="${hair}">${long}</g>
    <path d="M60 480C66 380 150 352 240 352S414 380 420 480Z" fill="${shirt}"/><path d="M200 300H280V372Q240 410 200 372Z" fill="#e9b895"/>
    <ellipse cx="240" cy="226" rx="92" ry="108" fill="#f6cfae"/><path d="M142 226C130 110 190 84 244 88S352 120 338 226C322 180 300 164 270 156 230 190 176 176 142 226Z" fill="${hair}"/>
    <g fill="#33262a"><circle cx="204" cy="236" r="9"/><circle cx="276" cy="236" r="9"/></g>
    <path d="M208 278Q240 306 272 278" stroke="#b8574a" stroke-width="8" fill="none" stroke-linecap="round"/>
    <g fill="#ee9c86" opacity=".45"><circle cx="178" cy="266" r="16"/><circle cx="302" cy="266" r="16"/></g></svg>`)
}
