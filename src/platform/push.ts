import type { Socket } from 'socket.io-client'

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
  /** One, or one for each age of the protocol as long as the server has answered neither. */
  let sockets: Socket[] = []

  /** Gives whether its first try has connected. */
  function open(io: (address: string) => Socket) {
    const socket = io(address)
    sockets.push(socket)
    socket.on('connect', () => {
      for (const other of sockets) if (other !== socket) other.disconnect()
      sockets = [socket]
      socket.emit('login', { fromUser })
      onNews()
    })
    socket.on('notifyNewMsgCome', () => onNews())
    // The library finds its way back, but not to a server that has said goodbye, as one does before it restarts.
    socket.on('disconnect', (reason) => {
      if (reason === 'io server disconnect') socket.connect()
    })
    return new Promise<boolean>((resolve) => {
      socket.once('connect', () => resolve(true))
      socket.once('connect_error', () => resolve(false))
    })
  }

  async function connect() {
    const { io } = await import('socket.io-client')
    if (signal.aborted) return
    // An iPhone ends connections without a word while another app is in front.
    const renew = () => {
      if (document.visibilityState === 'visible') for (const socket of sockets) socket.disconnect().connect()
    }
    document.addEventListener('visibilitychange', renew, { signal })
    signal.addEventListener('abort', () => {
      for (const socket of sockets) socket.off()
      setTimeout(() => sockets.forEach((socket) => socket.disconnect()), LINGER)
    })
    if (await open(io)) return
    const { default: older } = await import('./olderPush')
    if (!signal.aborted && !sockets[0]!.connected) void open(older)
  }
  const line = connect().catch(() => {})

  return {
    /** Tells the other side that a message to it has been sent. */
    async notify(toUser: string, newImId: string) {
      await line
      for (const socket of sockets) socket.emit('notify', { fromUser, toUser, newImId })
    },
  }
}
