/** The tables of the first version. Times are milliseconds since 1970, flags 0 and 1. */
const TABLES = `
create table if not exists users (
  id integer primary key, mobile text not null unique, password text not null, nickname text not null default '',
  handle text unique collate nocase, avatar text not null default '', sex text not null default '0',
  birth_year text not null default '', birth_month text not null default '', birth_day text not null default '',
  introduction text not null default '', main_business text not null default '', region text not null default '',
  province text not null default '', city text not null default '', address text not null default '',
  contact_messaging text not null default '', contact_qq text not null default '', contact_phone text not null default '',
  promotion_qr text not null default '', type text not null default '1', grade integer not null default 0,
  follow_key text not null unique, invitation_code text not null unique,
  orders_seen_at integer not null default 0, created_at integer not null
);
create table if not exists sessions (
  token text primary key, session_id text not null unique, user_id integer not null references users, os text, version text,
  created_at integer not null
);
create table if not exists sms_codes (
  mobile text not null, purpose text not null, code text not null, valid_until integer not null,
  tries integer not null default 0, primary key (mobile, purpose)
);
create table if not exists shop_profiles (
  user_id integer primary key references users, name text not null default '', type text not null default '0',
  services text not null default '', main_business text not null default '', contact text not null default '',
  introduction text not null default '', verification integer not null default 0,
  pic1 text not null default '', pic2 text not null default '', pic3 text not null default ''
);
create table if not exists settings (
  user_id integer primary key references users, addShuiYin text not null default '1', fenXiaoShenHe text not null default '0'
);
create table if not exists follows (
  follower integer not null references users, followed integer not null references users,
  in_force integer not null, created_at integer not null, primary key (follower, followed)
) without rowid;
create table if not exists items (
  id integer primary key, user_id integer not null references users, kind text not null, text_kind text not null default '',
  name text not null default '', description text not null default '', memo text not null default '',
  price text not null default '', stock text not null default '', number text not null default '',
  category text not null default '0', tags text not null default '',
  sales_titles text not null default '', sales_ids text not null default '',
  style_titles text not null default '', style_ids text not null default '',
  post_titles text not null default '', post_ids text not null default '',
  copied_from integer, created_at integer not null, refreshed_at integer not null, deleted integer not null default 0
);
create index if not exists items_by_owner on items (user_id, deleted, refreshed_at desc);
create table if not exists item_pictures (
  item_id integer not null references items, slot integer not null, file text not null, size text not null default '',
  primary key (item_id, slot)
) without rowid;
create table if not exists item_paragraphs (
  item_id integer not null references items, slot integer not null, text text not null, primary key (item_id, slot)
) without rowid;
create table if not exists item_specs (
  item_id integer not null references items, row integer not null, model text not null, combination text not null,
  price text not null, stock text not null, primary key (item_id, row)
) without rowid;
create table if not exists item_categories (
  item_id integer not null references items, category_id integer not null references categories,
  primary key (item_id, category_id)
) without rowid;
create table if not exists favourites (
  user_id integer not null references users, item_id integer not null references items, created_at integer not null,
  primary key (user_id, item_id)
) without rowid;
create table if not exists likes (
  user_id integer not null references users, item_id integer not null references items, created_at integer not null,
  primary key (user_id, item_id)
) without rowid;
create table if not exists forwards (
  id integer primary key, user_id integer not null references users, item_id integer not null references items,
  device text not null default '', version text not null default '', created_at integer not null
);
create index if not exists forwards_by_user on forwards (user_id, item_id);
create table if not exists categories (id integer primary key, user_id integer not null references users, name text not null);
create table if not exists specs (id integer primary key, user_id integer not null references users, name text not null);
create table if not exists spec_values (id integer primary key, spec_id integer not null references specs, name text not null);
create table if not exists quota_keys (
  key_t text primary key, key_s text not null, key_g text not null, user_id integer not null references users,
  -- The item that was published with them.
  used integer not null default 0, created_at integer not null
);
create table if not exists orders (
  id integer primary key, number text not null, buyer integer not null references users, seller integer not null references users,
  item_id integer not null references items, description text not null, item_number text not null, model text not null,
  unit_price text not null, quantity integer not null, total text not null, pictures text not null, memo text not null,
  consignee_name text not null, consignee_phone text not null, post_code text not null, address text not null,
  status integer not null default 0, cancelled integer not null default 0, created_at integer not null
);
create table if not exists order_log (
  id integer primary key, order_id integer not null references orders, status integer not null, memo text not null,
  user_id integer not null references users, created_at integer not null
);
create table if not exists consignees (
  id integer primary key, user_id integer not null references users, name text not null, phone text not null,
  post_code text not null, province text not null, city text not null, district text not null, street text not null,
  address text not null, is_default integer not null default 0
);
create table if not exists conversations (
  id integer primary key, user_id integer not null references users, peer integer not null references users,
  newest_fetched integer not null default 0, hidden integer not null default 0, push_name text not null unique,
  unique (user_id, peer)
);
create table if not exists messages (
  id integer primary key, sender integer not null references users, receiver integer not null references users,
  type text not null, text text not null default '', file text not null default '', item_id text not null default '',
  picture text not null default '', description text not null default '', price text not null default '',
  -- 0 until its file is there, then the number that it arrived under: above those of all messages before that moment.
  arrived integer not null default 1, read integer not null default 0, created_at integer not null
);
create index if not exists messages_between on messages (sender, receiver);
create table if not exists system_messages (
  id integer primary key, user_id integer references users, text text not null, created_at integer not null
);
create table if not exists system_messages_read (
  message_id integer not null references system_messages, user_id integer not null references users,
  primary key (message_id, user_id)
) without rowid;
create table if not exists files (
  key text primary key, user_id integer not null references users, media_type text not null,
  -- Of a picture with a forwarder's number: the picture without it, and the number.
  mark text, created_at integer not null
);
create table if not exists upload_grants (
  token text primary key, key text not null unique, user_id integer not null references users, purpose text not null,
  target integer not null default 0, slot integer not null default 0, used integer not null default 0,
  valid_until integer not null
);
create table if not exists platform_tokens (
  user_id integer primary key references users, access_token text not null, must_authorise integer not null default 0
);
create table if not exists payments (
  id integer primary key, user_id integer not null references users, type text not null, state text not null,
  created_at integer not null
);
create table if not exists visits (
  user_id integer not null references users, visitor integer not null, day text not null, primary key (user_id, visitor, day)
) without rowid;
create table if not exists secrets (name text primary key, value text not null);
`

/** Without them, a question about one user reads the rows of all. */
const INDEXES = `
create index favourites_by_item on favourites (item_id);
create index forwards_by_item on forwards (item_id);
create index follows_by_followed on follows (followed);
create index messages_by_receiver on messages (receiver, read, arrived);
create index orders_by_seller on orders (seller, id);
create index orders_by_buyer on orders (buyer, id);
create index order_log_by_order on order_log (order_id);
create index item_pictures_by_file on item_pictures (file);
create index upload_grants_by_target on upload_grants (target);
create index categories_by_user on categories (user_id);
create index specs_by_user on specs (user_id);
create index spec_values_by_spec on spec_values (spec_id);
create index consignees_by_user on consignees (user_id);
`

/** Wrong passwords, and SMS codes sent: the server takes only so many. */
const LIMITS = `
alter table users add column wrong_passwords integer not null default 0;
alter table users add column wrong_password_at integer not null default 0;
alter table sms_codes add column sent integer not null default 0;
`

/**
 * Makes a table anew that gives no number twice. The next row got that of the last one when that had been deleted, and
 * whoever still knew the old one took the two for the same.
 */
const numberedOnce = (table: string, columns: string) => `
create table numbered (id integer primary key autoincrement, ${columns});
insert into numbered select * from ${table};
drop table ${table};
alter table numbered rename to ${table};
`

/**
 * The columns after `id` that `categories` and `specs` have in common. Their order must be that of
 * the tables as first made, because `numberedOnce` copies with `select *`, which goes by position
 * and not by name: a row 7, 3, 'Shoes' has to land as id 7, user 3 and name 'Shoes'. With the two
 * columns swapped, the name would go into `user_id`. `spec_values` belongs to a spec and not
 * directly to a user, so it spells out its own columns.
 */
const OWN_NAME = 'user_id integer not null references users, name text not null'

/**
 * Rebuilds five tables whose ids must not come back after a deletion. Rows keep their ids, so
 * references from other tables still fit, and counting goes on from the highest one copied: after
 * rows 1, 2 and 5 the next is 6, and if 6 is deleted the one after is 7, not 6 again. The rebuilds
 * run one by one because each uses the name `numbered` until its last statement frees it. Dropping
 * a table drops its indexes too, so those from `TABLES` and `INDEXES` are made again at the end,
 * which is also why their names are free.
 */
const NUMBERS = `
${numberedOnce(
  'consignees',
  `user_id integer not null references users, name text not null, phone text not null, post_code text not null,
  province text not null, city text not null, district text not null, street text not null, address text not null,
  is_default integer not null default 0`,
)}
${numberedOnce('categories', OWN_NAME)}
${numberedOnce('specs', OWN_NAME)}
${numberedOnce('spec_values', 'spec_id integer not null references specs, name text not null')}
${numberedOnce(
  'forwards',
  `user_id integer not null references users, item_id integer not null references items,
  device text not null default '', version text not null default '', created_at integer not null`,
)}
create index consignees_by_user on consignees (user_id);
create index categories_by_user on categories (user_id);
create index specs_by_user on specs (user_id);
create index spec_values_by_spec on spec_values (spec_id);
create index forwards_by_user on forwards (user_id, item_id);
create index forwards_by_item on forwards (item_id);
`

/**
 * Serves `gradeOf`, which counts a user's recent paid payments: the index leads to the rows of
 * that user, and only those are then checked for state and time. Marking a payment as paid goes by
 * `id`, the primary key, and needs no index. It is a step of its own because a database that has
 * already been through `INDEXES` would never see a line added there. There is no `if not exists`,
 * so running it a second time would fail; it relies on each step running once. It also needs the
 * `payments` table, which `TABLES` makes.
 */
const PAYMENTS = `
create index payments_by_user on payments (user_id);
`

/** A message whose file had yet to come was left out, with 0 as `arrived`. Now it is listed from the beginning. */
const MESSAGES = `
${numberedOnce(
  'messages',
  `sender integer not null references users, receiver integer not null references users,
  type text not null, text text not null default '', file text not null default '', item_id text not null default '',
  picture text not null default '', description text not null default '', price text not null default '',
  arrived integer not null, read integer not null default 0, created_at integer not null`,
)}
delete from messages where arrived = 0;
alter table messages drop column arrived;
create index messages_between on messages (sender, receiver);
create index messages_by_receiver on messages (receiver, read);
`

/** Publishing keys are good for more than one item. */
const KEYS = 'alter table quota_keys drop column used'

/**
 * What brings a database up to date, from nothing or from any earlier version: each one runs once in its life. A new
 * column, table or index is a new step at the end; the others stay as they are.
 */
export const STEPS = [TABLES, INDEXES, LIMITS, NUMBERS, PAYMENTS, MESSAGES, KEYS]
