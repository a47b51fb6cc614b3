import type { FastifyInstance } from 'fastify'
import { Server } from 'socket.io'
import { isWelcome } from './guests'
import type { Settings } from './service'

/** Tells a chat that is open that something new has come. Both sides go by names that only they were given. */
export function servePush(app: FastifyInstance, settings: Pick<Settings, 'publicUrl'> = {}) {
  const sockets = new Server(app.server, {
    serveClient: false,
    allowRequest: ({ headers }, answer) => answer(null, isWelcome(settings, headers)),
  })
  sockets.on('connection', (socket) => {
    // Nothing here has been checked: whatever isn't a text names nobody.
    socket.on('login', (message) => {
      if (typeof message?.fromUser === 'string') socket.join(message.fromUser)
    })
    socket.on('notify', (message) => {
      if (typeof message?.toUser === 'string') socket.to(message.toUser).emit('notifyNewMsgCome', {})
    })
  })
  app.addHook('preClose', (done) => {
    sockets.disconnectSockets(true)
    done()
  })
}
