/**
 * How long a line stays open after its signal has ended, in milliseconds, so that a last notice gets through: a server
 * drops one that comes together with the goodbye, and the phone may be connecting anew at that moment.
 */
const LINGER = 5000

interface Line {
  /** The name that the user goes by on the push server. */
  fromUser: string
  /** Something new may have come. Called at each notice, and at each connection for what came while there was none. */
  onNews: () => void
  signal: AbortSignal
}

/** Keeps a line open to the push server until the signal ends. It is a help, not a promise: go on asking by yourself. */
export function openPush(address: string, { fromUser, onNews, signal }: Line) {
  const connect = async () => {
    const { io } = await import('socket.io-client')
    if (signal.aborted) return
    const socket = io(address)
    socket.on('connect', () => {
      socket.emit('login', { fromUser })
      onNews()
    })
    socket.on('notifyNewMsgCome', () => onNews())
    // The library finds its way back, but not to a server that has said goodbye, as one does before it restarts.
    socket.on('disconnect', (reason) => {
      if (reason === 'io server disconnect') socket.connect()
    })
    // An iPhone ends connections without a word while another app is in front.
    const renew = () => {
      if (document.visibilityState === 'visible') socket.disconnect().connect()
    }
    document.addEventListener('visibilitychange', renew, { signal })
    signal.addEventListener('abort', () => {
      socket.off()
      setTimeout(() => socket.disconnect(), LINGER)
    })
    return socket
  }
  const line = connect().catch(() => undefined)

  return {
    /** Tells the other side that a message to it has been sent. */
    notify: async (toUser: string, newImId: string) => void (await line)?.emit('notify', { fromUser, toUser, newImId }),
  }
}
