/*
 * Answers the requests that show a user's shop profile, save it, change the avatar and note an
 * application for verification. Reading goes by the `userId` in the request, while the writing
 * requests change the row of the user that the call belongs to. The data lies in two tables: most
 * texts and the pictures in `shop_profiles`, the address and the avatar in `users`. A profile row
 * is made when first needed, so the code makes sure of it before it reads or updates one. Pictures
 * are kept as file names and turned into addresses only when an answer is built.
 */
import { avatarOf, large, thumbnail } from './addresses'
import { type Call, changed, type Commands, done, refuse } from './commands'
import { isFollowing } from './follows'
import { storePictureField } from './uploads'

/** The shop profile, which older screens show and edit. */
interface Profile {
  name: string
  /**
   * '0' stands here until something else is saved, both as the column's default and as what
   * `saveProfile` writes for an empty field.
   */
  type: string
  /**
   * One text, stored and given back just as it was sent, such as '1|3'.
   */
  services: string
  main_business: string
  contact: string
  introduction: string
  /**
   * 0 in a new row; `userRenZheng` sets it to 1. `saveProfile` leaves it out, so editing the shop
   * doesn't reset it.
   */
  verification: number
  /**
   * The name of a stored file, not an address; empty when the slot has no picture. The same holds
   * for the other two.
   */
  pic1: string
  pic2: string
  pic3: string
}

/**
 * The numbers tie together the columns `pic1` to `pic3`, the request fields `sp_detail_pic1` to
 * `sp_detail_pic3` and the answer's `dp_pic1_720` to `dp_pic3_720`. `as const` keeps them as
 * literal types, without which `pic${n}` would not be accepted as a key of `Profile`.
 */
const PICTURES = [1, 2, 3] as const

/** The user's shop profile, made when there is none yet. */
function profileOf({ store }: Call, user: number): Profile {
  // `user_id` is the primary key, so for a user who has a row this insert is ignored and the saved
  // profile stays. A new row gets its values from the column defaults.
  store.insert('shop_profiles', { user_id: user }, 'or ignore')
  // The insert above has made sure of a row, which is what the `!` relies on.
  return store.get<Profile>('select * from shop_profiles where user_id = ?', user)!
}

/**
 * Gathers the answer from the user's row, the profile row and counts taken at the time of asking,
 * so no stored totals have to be kept in step. A mere look at a profile can write, since
 * `profileOf` makes a missing row.
 */
function userDetail(call: Call) {
  const { store, service } = call
  // `refuse` does not return, so below this line `user` is there.
  const user = service.findUser('id', call.number('userId')) ?? refuse('没有找到这个用户')
  const profile = profileOf(call, user.id)
  return done({
    userId: user.id,
    userNickName: user.nickname,
    user_tx: avatarOf(call, user.avatar),
    user_qianming: user.introduction,
    user_leixing: user.type,
    beiGzRenShu: store.count('follows where in_force = 1 and followed = ?', user.id),
    gzRenShu: store.count('follows where in_force = 1 and follower = ?', user.id),
    likeSpShu: store.count('favourites where user_id = ?', user.id),
    fabuSpShu: store.count("items where deleted = 0 and kind = '1' and user_id = ?", user.id),
    isMyGuanZhu: isFollowing(service, call.number('visitorUserId'), user.id) ? 1 : 0,
    dp_name: profile.name,
    dp_leixing: profile.type,
    dp_fuwu: profile.services,
    dp_zhuying: profile.main_business,
    dp_lxfs: profile.contact,
    dp_address: user.address,
    dp_jieshao: profile.introduction,
    dp_renzheng: profile.verification,
    ...Object.fromEntries(
      PICTURES.map((n) => [`dp_pic${n}_720`, profile[`pic${n}`] ? large(call, profile[`pic${n}`]) : '']),
    ),
  })
}

/**
 * Stores the new pictures first, then writes both tables. When a picture is refused, the code
 * stops before the writing, and the profile keeps its former texts and pictures.
 */
async function saveProfile(call: Call) {
  const { store } = call
  const user = call.user().id
  // Called for its effect alone: the update below changes an existing row and would find none for
  // a user who never had a profile.
  profileOf(call, user)
  // Holds just the slots that are to change. A slot that is missing here is missing from the
  // update too, and its column keeps its value.
  const pictures: Record<string, string> = {}
  for (const n of PICTURES) {
    if (call.text(`sp_detail_pic${n}_update`) !== 'yes') continue
    // With the flag at 'yes', a picture that was sent is stored and its name noted, and a field
    // that wasn't sent empties the slot. For example, 'yes' for slot 1 with a picture, 'no' for
    // slot 2 and 'yes' for slot 3 without one gives a new `pic1`, an untouched `pic2` and an empty
    // `pic3`.
    pictures[`pic${n}`] = call.has(`sp_detail_pic${n}`) ? (await storePictureField(call, `sp_detail_pic${n}`)).file : ''
  }
  // Unlike the pictures, the six texts have no flag and are written at every save, so a client has
  // to send those it wants to keep as well.
  const profile = {
    name: call.text('dp_name'),
    type: call.text('dp_leixing') || '0',
    services: call.text('dp_fuwu'),
    main_business: call.text('dp_zhuying'),
    contact: call.text('dp_lxfs'),
    introduction: call.text('dp_jieshao'),
    ...pictures,
  }
  // The callback is synchronous and can't wait for a picture, which is why the files are stored
  // before it. The two updates belong to one save and go together.
  store.together(() => {
    store.update('shop_profiles', user, profile)
    // The address is a column of `users`, not of the profile, and `userDetail` reads it from
    // there.
    store.update('users', user, { address: call.text('dp_address') })
  })
  return done()
}

export const profiles: Commands = {
  at_new: {
    getUserDetail: userDetail,
    updateMeDpInfo: saveProfile,

    // Stores the picture, points the user's row at it and answers with the thumbnail's address.
    // The order matters: when the picture is refused, the old avatar stays.
    async updateUserTx(call) {
      const { file } = await storePictureField(call, 'user_tx')
      call.store.update('users', call.user().id, { avatar: file })
      // The address is given without its beginning: `${call.origin}/ruv/file/abc` would go out as
      // `file/abc`.
      return done({ user_tx_240: thumbnail(call, file).replace(`${call.origin}/ruv/`, '') })
    },

    /** Notes the request alone. The shop's texts have a form of their own. */
    userRenZheng(call) {
      const user = call.user().id
      // A user may apply before ever saving a profile, and the update below needs a row.
      profileOf(call, user)
      // The name is required but not stored. It is trimmed first, so one of nothing but spaces
      // counts as empty.
      if (!call.text('dp_name').trim()) refuse('请输入店铺名称')
      // Only this column is written; writing the other fields sent along would replace the shop's
      // public texts.
      call.store.update('shop_profiles', user, { verification: 1 })
      return changed({ msg: '认证申请已提交' })
    },
  },
}
