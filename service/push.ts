import type { FastifyInstance } from 'fastify'
import { Server } from 'socket.io'

/** Tells a chat that is open that something new has come. Both sides go by names that only they were given. */
export function servePush(app: FastifyInstance) {
  const sockets = new Server(app.server, { serveClient: false, cors: { origin: '*' } })
  sockets.on('connection', (socket) => {
    socket.on('login', (message) => socket.join(String(message?.fromUser)))
    socket.on('notify', (message) => socket.to(String(message?.toUser)).emit('notifyNewMsgCome', {}))
  })
  app.addHook('preClose', (done) => {
    sockets.disconnectSockets(true)
    done()
  })
}
