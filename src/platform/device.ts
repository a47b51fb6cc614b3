/** The phone's system. A desktop browser counts as an Android phone. */
export function systemName(): 'android' | 'ios' {
  const { userAgent = '', maxTouchPoints = 0 } = globalThis.navigator ?? {}
  const tabletInDisguise = userAgent.includes('Macintosh') && maxTouchPoints > 1
  return /iPhone|iPad|iPod/.test(userAgent) || tabletInDisguise ? 'ios' : 'android'
}

export const isIOS = () => systemName() === 'ios'
export const isANDROID = () => systemName() === 'android'

/** Opens a web page, a telephone number or another app by its address. */
export function openAddress(address: string) {
  if (/^https?:/i.test(address)) window.open(address, '_blank', 'noopener')
  else location.href = address
}

/** Takes away the splash of the start page, unless that has found a part of the client missing, such as its styles. */
export function closeSplash() {
  document.querySelector(':root:not(.broken) #splash')?.remove()
}
