import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { GOLD, INGOTS } from '../../content/tables/money';
import { give, newId } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { giveOrSay } from './giveOrSay';

/** Attachments wait, were taken, or never were. */
enum Flag {
  Waiting = 0,
  Taken = 1,
  None = 2,
}

interface Letter {
  id: number;
  /** Unix seconds. */
  sent: number;
  from: string;
  title: string;
  body: string;
  items: [item: number, count: number][];
  gold: number;
  ingots: number;
  read: boolean;
  flag: Flag;
}

declare module '../base/records' {
  interface Role {
    letters: Letter[];
  }
}

/** What is written; nothing else is known before it is sent. */
export type Draft = Pick<Letter, 'from' | 'title' | 'body'> &
  Partial<Pick<Letter, 'items' | 'gold' | 'ingots'>>;

const EVERY_MS = 240_000;
/** The town writes to nobody who has so many letters. */
const BUSY = 30;
/** More don't fit into the answer with the list. */
const MOST_LETTERS = 200;
const HOUR = 3600;

/** What every new role finds, with its age in hours. */
const FIRST: readonly (readonly [age: number, draft: Draft])[] = [
  [
    0,
    {
      from: '老村长',
      title: '欢迎来到雾岭城',
      body: '年轻人，城里的人都盼着你来。\n\n随信附上一点盘缠和药水，路上用得着。城外的野猪还算好对付，再往北的##map,101##可就要当心了。\n\n安顿好了就来城里找我，有事要托你去办。',
      items: [
        [10037, 20],
        [1010056, 3],
      ],
      gold: 500,
      ingots: 20,
    },
  ],
  [
    3,
    {
      from: '铁匠老赵',
      title: '给你留了一件好东西',
      body: '炉子烧了三天三夜，总算打成了一件##thing22204##，先给你留着。\n\n要强化，点开菜单里的“强化”便是，幸运石商城有卖。穿旧的装备别扔，拿到铺子里来，我给你化成金币。',
      items: [[22204, 1]],
    },
  ],
  [
    5,
    {
      from: '唤神使',
      title: '幻神在等一个名字',
      body: '昨夜阵中有光，是你的名字。\n\n把这些收好：聚灵散给他们滋养，阵旗为他们立阵。契约一经用下，青鸾便与你同行。',
      items: [
        [13_021, 160],
        [13_025, 1],
        [13_026, 1],
      ],
    },
  ],
  [
    7,
    {
      from: '驯兽人',
      title: '它们挑中了你',
      body: '灵狐爱吃甜果，雪豹只认兽魂。\n\n踏云脾气倔，等你到了二十级再骑。',
      items: [
        [13_002, 12],
        [13_003, 1],
        [25_001, 1],
      ],
    },
  ],
  [
    9,
    {
      from: '轮回使',
      title: '前世留下的东西',
      body: '这些本就是你的，我只是替你保管。\n\n等你想起自己是谁，来城中找我。',
      items: [
        [1_110_020, 1],
        [1_018_173, 2],
      ],
    },
  ],
  [
    26,
    {
      from: '系统',
      title: '冒险须知',
      body: '一、打倒怪物会掉落金币和装备，记得捡起来。\n\n二、背包满了可以去仓库存放，也可以把多余的装备回收。\n\n三、遇到不怀好意的玩家，可以把他加入黑名单。\n\n祝你一路顺风！',
    },
  ],
];

/** What arrives now and then. */
const LATER: readonly Draft[] = [
  {
    from: '仓库管理员',
    title: '您有一件寄存的包裹',
    body: '包裹放了很久没人来取，随信给您送来了。',
    items: [[12002, 2]],
  },
  { from: '云游客', title: '后会有期', body: '昨日一别，甚是想念。迷雾林的骷髅越来越凶了，改天一起去吧？' },
  { from: '老村长', title: '辛苦费', body: '这些日子多亏有你，一点心意请收下。', gold: 300, ingots: 5 },
];

function compose(draft: Draft, id: number, age = 0): Letter {
  const { items = [], gold = 0, ingots = 0 } = draft;
  const flag = items.length + gold + ingots > 0 ? Flag.Waiting : Flag.None;
  return { ...draft, id, sent: unixTime() - age * HOUR, items, gold, ingots, read: false, flag };
}

const firstLetters = (): Letter[] => FIRST.map(([age, draft], i) => compose(draft, i + 1, age));

function writeRow(bytes: GameByteArray, { id, sent, title, from, read, flag }: Letter): void {
  bytes.writeUint32(id).writeUint32(sent).writeUTFString(title).writeUTFString(from);
  bytes.writeUint8(read ? 1 : 0).writeUint8(flag);
}

/** Letters that still want something of the player. */
const waiting = ({ letters }: Role) =>
  letters.filter(({ read, flag }) => !read || flag === Flag.Waiting).length;

function tellCount(client: Client): void {
  const { role } = client;
  if (role) client.send(Commands.C2067, (bytes) => bytes.writeUint32(waiting(role)));
}

/** The oldest letters go when there are too many, but none that still brings something. */
function clearOut(role: Role): void {
  let surplus = role.letters.length - MOST_LETTERS;
  role.letters = role.letters.filter(({ flag }) => flag === Flag.Waiting || surplus-- <= 0);
}

/** Sends a letter to a player, who may be away. */
export function post(game: Game, role: Role, draft: Draft): void {
  const id = newId(role);
  role.letters.push(compose(draft, id));
  clearOut(role);
  const client = game.clientOf(role.id);
  if (!client) return;
  client.send(Commands.C2066, (bytes) => bytes.writeUint32(id));
  tellCount(client);
}

/** Takes what a letter brings; it waits until the pack has room for all of it. */
function take(client: Client, letter: Letter | undefined): boolean {
  if (letter?.flag !== Flag.Waiting || !giveOrSay(client, letter.items)) return false;
  if (letter.gold > 0) give(client, GOLD, letter.gold);
  if (letter.ingots > 0) give(client, INGOTS, letter.ingots);
  letter.flag = Flag.Taken;
  return true;
}

/** The players' mail. */
export const letters: Feature = {
  fields: () => ({ letters: firstLetters() }),

  start(game) {
    const sendNext = (role: Role, number: number) => post(game, role, LATER[number % LATER.length]);
    game.gmCommand('letter_[N]', 'brings a letter', ({ role }, number = 0) => sendNext(role, number));
    const find = ({ role }: Client, id: number) => role?.letters.find((one) => one.id === id);

    game.on(Commands.C2063, (client) => {
      const latest = (client.role?.letters ?? []).slice(-MOST_LETTERS);
      client.send(Commands.C2063, (bytes) => {
        bytes.writeUint16(latest.length).writeUint16(latest.length);
        for (const letter of latest) writeRow(bytes, letter);
      });
    });
    game.on(Commands.C2064, (client, payload) => {
      const letter = find(client, payload.readUint32());
      if (!letter) return;
      letter.read = true;
      client.send(Commands.C2064, (bytes) => {
        const { from, sent, title, body, items, flag, id, gold, ingots } = letter;
        bytes.writeUTFString(from).writeUint32(sent).writeUTFString(title).writeUTFString(body);
        bytes.writeUint16(items.length);
        for (const [item, count] of items) bytes.writeUint32(item).writeUint32(count).writeUint32(0);
        bytes.writeUint8(flag).writeUint32(id);
        for (const money of [0, gold, ingots, 0]) bytes.writeUint32(money);
      });
    });
    game.on(Commands.C2065, (client, payload) => {
      const isTaken = take(client, find(client, payload.readUint32()));
      client.send(Commands.C2065, (bytes) => bytes.writeUint8(isTaken ? 0 : 1));
      tellCount(client);
    });
    game.on(Commands.C2062, (client, payload) => {
      const { role } = client;
      const ids = payload.readList(payload.readInt32(), () => payload.readInt32());
      if (!role) return;
      const kept = role.letters.filter(({ id, flag }) => !ids.includes(id) || flag === Flag.Waiting);
      const isDone = kept.length < role.letters.length;
      role.letters = kept;
      client.send(Commands.C2062, (bytes) => bytes.writeUint8(isDone ? 0 : 1));
      tellCount(client);
    });
    /** Players who get mail now and then, as long as they are there. */
    const readers = new Set<Client>();
    const postLater = (client: Client, number: number) =>
      game.world.after(EVERY_MS, () => {
        if (!client.role || game.clientOf(client.role.id) !== client) {
          readers.delete(client);
          return;
        }
        if (client.role.letters.length < BUSY) sendNext(client.role, number);
        postLater(client, number + 1);
      });
    game.on(Commands.C2067, (client) => {
      tellCount(client);
      if (readers.has(client)) return;
      readers.add(client);
      postLater(client, 0);
    });
    game.on(Commands.C2068, (client) => {
      const isTaken = (client.role?.letters ?? []).filter((letter) => take(client, letter)).length > 0;
      client.send(Commands.C2068, (bytes) => bytes.writeUint8(isTaken ? 0 : 1));
      tellCount(client);
    });
  },
};
