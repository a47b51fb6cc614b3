/*
 * Picks a pattern and a colour by seed and place, then cuts the drawing from them. Both lists must
 * keep nine entries to match the modulus.
 */
import { cutFrom } from './fabrics'
import type { Drawing } from './piece'
import type { Pattern } from './recipe'

const COLOURS = ['#7d94ad', '#d8c7ac', '#a8503f', '#3f5b4c', '#cf9a94', '#efe6d8', '#cfa03f', '#55565c', '#b3703c']
const CLOTHS: Pattern[] = ['plain', 'stripes', 'plain', 'checks', 'ribbed', 'floral', 'plain', 'denim', 'dots']

/** Another cloth for each place and seed. */
export const inCloth = (seed: number, place: number, drawing: Drawing) =>
  cutFrom(CLOTHS[(seed * 2 + place * 4) % 9]!, COLOURS[(seed + place * 2) % 9]!, drawing)
