/** For push servers from before 2020, whose protocol was another one. */
// @ts-expect-error It comes without types.
export { default } from 'socket.io-client-2'
