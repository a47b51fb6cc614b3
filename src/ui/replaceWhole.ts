/** For an amount that stands in its field already: what is typed after a tap takes its place. */
export const replaceWhole = ({ target }: FocusEvent) => target instanceof HTMLInputElement && target.select()
