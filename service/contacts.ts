import { type Commands, done } from './commands'

export const contacts: Commands = {
  at_tongxunlu: {
    check_daishenhe(call) {
      const { waiting } = call.store.get<{ waiting: number }>(
        'select count(*) as waiting from follows where followed = ? and in_force = 0', call.user().id,
      )!
      return done({ guan_zhu_sums: waiting })
    },
  },
}
