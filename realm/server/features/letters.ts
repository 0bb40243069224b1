import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { GOLD, INGOTS } from '../../content/tables/money';
import { give, newId } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { giveOrSay } from './giveOrSay';

/** Whether a letter has attachments that the player can take. */
enum Attachments {
  Waiting = 0,
  Taken = 1,
  None = 2,
}

interface Letter {
  id: number;
  /** The second at which the letter was sent. */
  sent: number;
  from: string;
  title: string;
  body: string;
  items: [item: number, count: number][];
  gold: number;
  ingots: number;
  read: boolean;
  flag: Attachments;
}

declare module '../base/records' {
  interface Role {
    /** The letters that the player has received, oldest first. */
    letters: Letter[];
    /** How many of the `LATER_LETTERS` the player has received. */
    laterLetters: number;
  }
}

/** The parts of a letter that its sender decides. */
export type Draft = Pick<Letter, 'from' | 'title' | 'body'> &
  Partial<Pick<Letter, 'items' | 'gold' | 'ingots'>>;

/** Time between two letters that arrive by themselves. */
const LETTER_MS = 240_000;
/** Greatest number of letters in the list that the client gets. */
const MOST_LETTERS = 200;
const HOUR = 3600;
const DONE = 0;
const REFUSED = 1;

/** The letters of a new player. `age` is the number of hours since each one was sent. */
const FIRST_LETTERS: readonly (readonly [age: number, draft: Draft])[] = [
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

/** The letters that arrive later, one after the other. */
const LATER_LETTERS: readonly Draft[] = [
  {
    from: '仓库管理员',
    title: '您有一件寄存的包裹',
    body: '包裹放了很久没人来取，随信给您送来了。',
    items: [[12002, 2]],
  },
  { from: '云游客', title: '后会有期', body: '昨日一别，甚是想念。迷雾林的骷髅越来越凶了，改天一起去吧？' },
  { from: '老村长', title: '辛苦费', body: '这些日子多亏有你，一点心意请收下。', gold: 300, ingots: 5 },
];

/** Letters to the players, with items and money attached. */
export const letters: Feature = {
  fields: () => ({
    letters: FIRST_LETTERS.map(([age, draft], i) => makeLetter(draft, i + 1, age)),
    laterLetters: 0,
  }),

  start(game) {
    const regularMail = new RegularMail(game);
    game.when('login', remindOfLetters);
    game.on(Commands.C2063, sendList);
    game.on(Commands.C2064, openLetter);
    game.on(Commands.C2065, takeAttachments, tellCount);
    game.on(Commands.C2068, takeAllAttachments, tellCount);
    game.on(Commands.C2062, deleteLetters, tellCount);
    game.on(Commands.C2067, (client) => regularMail.begin(client), tellCount);
    game.gmCommand('letter_[N]', 'brings a letter', ({ role }, number = 0) => postLater(game, role, number));
  },
};

// Sending letters

/** Sends a letter to a player, who may be offline. */
export function post(game: Game, role: Role, draft: Draft): void {
  const id = newId(role);
  role.letters.push(makeLetter(draft, id));
  deleteOldLetters(role);
  const client = game.clientOf(role.id);
  if (!client) return;
  client.send(Commands.C2066, (bytes) => bytes.writeUint32(id));
  tellCount(client);
}

/** Makes a letter that was sent `age` hours ago. */
function makeLetter(draft: Draft, id: number, age = 0): Letter {
  const { items = [], gold = 0, ingots = 0 } = draft;
  const hasAttachments = items.length + gold + ingots > 0;
  const flag = hasAttachments ? Attachments.Waiting : Attachments.None;
  return { ...draft, id, sent: unixTime() - age * HOUR, items, gold, ingots, read: false, flag };
}

/** Deletes the oldest letters if there are more than `MOST_LETTERS`. Letters with waiting attachments stay. */
function deleteOldLetters(role: Role): void {
  const surplus = Math.max(role.letters.length - MOST_LETTERS, 0);
  const deletable = role.letters.filter(({ flag }) => flag !== Attachments.Waiting);
  const deleted = new Set(deletable.slice(0, surplus));
  role.letters = role.letters.filter((letter) => !deleted.has(letter));
}

/** Sends the letter with this number of `LATER_LETTERS`. */
const postLater = (game: Game, role: Role, number: number): void =>
  post(game, role, LATER_LETTERS[Math.abs(number) % LATER_LETTERS.length]);

/** Sends the later letters at regular intervals to the players who are online. */
class RegularMail {
  private readonly receivers = new Set<Client>();

  constructor(private readonly game: Game) {}

  /** Begins to send letters to a player, if he doesn't get them already. */
  begin(client: Client): void {
    if (this.receivers.has(client)) return;
    this.receivers.add(client);
    this.sendNext(client);
  }

  /** Sends the next letter after a while, and so on until the last one. Ends when the player leaves. */
  private sendNext(client: Client): void {
    this.game.world.after(LETTER_MS, () => {
      const { role } = client;
      const hasLeft = !role || this.game.clientOf(role.id) !== client;
      if (hasLeft || role.laterLetters >= LATER_LETTERS.length) {
        this.receivers.delete(client);
        return;
      }
      postLater(this.game, role, role.laterLetters++);
      this.sendNext(client);
    });
  }
}

// Reading and deleting letters

/** Whether a letter is unread or has waiting attachments. */
const isWaiting = ({ read, flag }: Letter): boolean => !read || flag === Attachments.Waiting;

/** Tells the client how many letters are waiting. */
function tellCount(client: Client): void {
  const { role } = client;
  if (!role) return;
  client.send(Commands.C2067, (bytes) => bytes.writeUint32(role.letters.filter(isWaiting).length));
}

/** Shows the envelope again if letters have been waiting since the player's last visit. */
function remindOfLetters(client: Client): void {
  const letter = client.role?.letters.findLast(isWaiting);
  if (letter) client.send(Commands.C2066, (bytes) => bytes.writeUint32(letter.id));
}

function sendList(client: Client): void {
  const latest = (client.role?.letters ?? []).slice(-MOST_LETTERS);
  client.send(Commands.C2063, (bytes) => {
    bytes.writeUint16(latest.length).writeUint16(latest.length);
    for (const { id, sent, title, from, read, flag } of latest) {
      bytes.writeUint32(id).writeUint32(sent).writeUTFString(title).writeUTFString(from);
      bytes.writeUint8(read ? 1 : 0).writeUint8(flag);
    }
  });
}

const findLetter = ({ role }: Client, id: number): Letter | undefined =>
  role?.letters.find((letter) => letter.id === id);

function openLetter(client: Client, payload: GameByteArray): void {
  const letter = findLetter(client, payload.readUint32());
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
}

/** Letters with waiting attachments can't be deleted. */
function deleteLetters(client: Client, payload: GameByteArray): void {
  const { role } = client;
  const ids = payload.readList(payload.readInt32(), () => payload.readInt32());
  if (!role) return;
  const kept = role.letters.filter(({ id, flag }) => !ids.includes(id) || flag === Attachments.Waiting);
  const isDone = kept.length < role.letters.length;
  role.letters = kept;
  client.send(Commands.C2062, (bytes) => bytes.writeUint8(isDone ? DONE : REFUSED));
}

// Taking the attachments of letters

function takeAttachments(client: Client, payload: GameByteArray): void {
  const letter = findLetter(client, payload.readUint32());
  const isTaken = letter !== undefined && takeFrom(client, letter);
  client.send(Commands.C2065, (bytes) => bytes.writeUint8(isTaken ? DONE : REFUSED));
}

function takeAllAttachments(client: Client): void {
  const emptied = (client.role?.letters ?? []).filter((letter) => takeFrom(client, letter));
  client.send(Commands.C2068, (bytes) => bytes.writeUint8(emptied.length > 0 ? DONE : REFUSED));
}

/** Gives the player the attachments of a letter. Returns false when there are none, or when his bag has no room. */
function takeFrom(client: Client, letter: Letter): boolean {
  if (letter.flag !== Attachments.Waiting || !giveOrSay(client, letter.items)) return false;
  if (letter.gold > 0) give(client, GOLD, letter.gold);
  if (letter.ingots > 0) give(client, INGOTS, letter.ingots);
  letter.flag = Attachments.Taken;
  return true;
}
