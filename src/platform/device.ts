/** The phone's system. A desktop browser counts as an Android phone. */
export function systemName(): 'android' | 'ios' {
  const { userAgent = '', maxTouchPoints = 0 } = globalThis.navigator ?? {}
  const tabletInDisguise = userAgent.includes('Macintosh') && maxTouchPoints > 1
  return /iPhone|iPad|iPod/.test(userAgent) || tabletInDisguise ? 'ios' : 'android'
}

/** Height in pixels of the status bar that screens draw beneath, 0 where there is none. */
export function statusBarHeight(): number {
  const probe = document.createElement('div')
  probe.style.cssText = 'position:fixed;visibility:hidden;height:env(safe-area-inset-top,0px)'
  document.body.append(probe)
  const height = probe.offsetHeight
  probe.remove()
  return height
}

/** Opens a web page, a telephone number or another app by its address. */
export function openAddress(address: string) {
  if (/^https?:/i.test(address)) window.open(address, '_blank', 'noopener')
  else location.href = address
}

/** Takes away the splash of the start page, unless that has found a part of the client missing, such as its styles. */
export function closeSplash() {
  document.querySelector(':root:not(.broken) #splash')?.remove()
}
