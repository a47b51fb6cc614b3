/** `v-take-focus`: for a dialog. Otherwise Enter would press the button that has opened it once more. */
export const vTakeFocus = {
  mounted(dialog: HTMLElement) {
    dialog.tabIndex = -1
    dialog.focus({ preventScroll: true })
  },
}
