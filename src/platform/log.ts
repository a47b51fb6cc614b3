/**
 * Passes its one argument to the browser's console and gives nothing back.
 */
export const showLogs = (x: unknown) => console.log(x)
