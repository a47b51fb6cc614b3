/** What a demo picture shows. The same recipe always gives the same picture. */
export interface Recipe {
  goods: Goods
  /** The goods' main colour, "#rrggbb". */
  colour: string
  pattern: Pattern
  view: View
  background: Background
  /** Other colours that the goods come in, for the view "colours". */
  others?: string[]
  /** 1600 × 1600 pixels in place of 1200 × 1600. */
  isSquare?: boolean
  /** Tells apart two pictures of otherwise equal recipes: small differences of cut, light and place. */
  seed: number
}

export type Goods =
  | 'dress'
  | 'slipdress'
  | 'skirt'
  | 'blouse'
  | 'tshirt'
  | 'shirt'
  | 'knit'
  | 'cardigan'
  | 'hoodie'
  | 'coat'
  | 'puffer'
  | 'jacket'
  | 'trousers'
  | 'jeans'
  | 'shorts'
  | 'scarf'
  | 'sneaker'
  | 'loafer'
  | 'maryjane'
  | 'heel'
  | 'boot'
  | 'sandal'
  | 'handbag'
  | 'crossbody'
  | 'tote'
  | 'backpack'
  | 'wallet'
  /** What posts and articles show. */
  | 'shopfront'
  | 'interior'
  | 'shelves'
  | 'rail'
  | 'rolls'
  | 'fabrics'
  | 'sewing'
  | 'packing'
  | 'parcels'

export type Pattern = 'plain' | 'stripes' | 'checks' | 'dots' | 'floral' | 'ribbed' | 'denim' | 'leather'
export type View = 'front' | 'back' | 'detail' | 'folded' | 'colours' | 'sizes'
export type Background = 'studio' | 'wood' | 'linen' | 'wall'
