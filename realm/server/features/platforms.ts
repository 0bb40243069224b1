import { Commands } from '../../../src/net/Commands';
import {
  hallGifts,
  kelvoGifts,
  memberGifts,
  type PlatformGift,
  pelvuGifts,
} from '../../content/features/platforms';
import { INGOTS } from '../../content/tables/money';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { Feature, Game } from '../world/Game';
import { sell } from './giveOrSay';
import { post } from './letters';

declare module '../base/records' {
  interface Role {
    /** The claimed gifts of each publisher's list, one bit each. */
    platforms: { hall: number; member: number; kelvo: number; pelvu: number };
    /** Whether the player has used the code of the game card. */
    hadCard: boolean;
  }
}

/** A list of gifts. */
type GiftList = keyof Role['platforms'];

/** The code of every game card. */
const CARD_CODE = 'WULING';
const CARD_GIFTS: readonly [item: number, count: number][] = [
  [1_019_095, 88],
  [10_202, 1],
];

/** The levels that every player has as a member of the publishers' platforms. */
const MemberLevel = { hall: 2, sardo: 3, vip: 4 } as const;

/** Gifts for the members of the publishers' platforms, and game cards with a code. */
export const platforms: Feature = {
  fields: () => ({ platforms: { hall: 0, member: 0, kelvo: 0, pelvu: 0 }, hadCard: false }),

  start(game) {
    game.when('login', tellRuvo);
    game.on(Commands.C2571, tellKelvo);
    game.on(Commands.C2579, tellPelvu);
    addGifts(game, Commands.C2567, { list: 'hall', gifts: hallGifts, tell: tellRuvo });
    addGifts(game, Commands.C2570, { list: 'member', gifts: memberGifts, tell: tellRuvo });
    addGifts(game, Commands.C2572, { list: 'kelvo', gifts: kelvoGifts, tell: tellKelvo });
    addGifts(game, Commands.C2580, { list: 'pelvu', gifts: pelvuGifts, tell: tellPelvu });
    game.dayData.hallFlag = ({ platforms: { hall } }) => hall;
    game.dayData.hallLoginDays = ({ daily }) => daily.days;
    // The client reports its publisher's data here, and expects no answer.
    for (const command of [Commands.C1998, Commands.C1999]) game.on(command, () => {});
    game.on(Commands.C2480, (client, payload) => redeemCode(game, client, payload.readUTFString()));
  },
};

// The state that each publisher's windows show

function tellRuvo(client: Client): void {
  const { role } = client;
  client.sendJson(Commands.C2566, {
    hall_level: MemberLevel.hall,
    sardo_level: MemberLevel.sardo,
    login_day: role?.daily.days ?? 0,
    flag: role?.platforms.hall,
    vip_level: MemberLevel.vip,
    vip_flag: role?.platforms.member,
  });
}

function tellKelvo(client: Client): void {
  const flag = client.role?.platforms.kelvo;
  client.sendJson(Commands.C2571, { name_isget: 0, phone_isget: 0, vip_level: MemberLevel.vip, flag });
}

function tellPelvu(client: Client): void {
  client.send(Commands.C2579, (bytes) => bytes.writeInt32(client.role?.platforms.pelvu ?? 0));
}

// Gifts for the members of the platforms

/** Lets players claim each gift of a list once. `tell` sends the new state after each request. */
function addGifts(
  game: Game,
  command: Commands,
  { list, gifts, tell }: { list: GiftList; gifts: readonly PlatformGift[]; tell(client: Client): void },
): void {
  game.on(
    command,
    (client, payload) => {
      const id = payload.readInt32();
      const gift = gifts.find((one) => one.id === id);
      if (client.role && gift) claimGift(client, client.role, list, gift);
    },
    tell,
  );
}

function claimGift(
  client: Client,
  role: Role,
  list: GiftList,
  { id, items, price = 0, title }: PlatformGift,
): void {
  const bit = 1 << (id - 1);
  if (role.platforms[list] & bit || !sell(client, items, [[INGOTS, price]])) return;
  role.platforms[list] |= bit;
  if (!title) return;
  if (!role.fashions.some((fashion) => fashion.id === title)) role.fashions.push({ id: title, worn: false });
  client.tellWholeRole();
}

/** Sends the gifts of a game card in a letter, once for each player. */
function redeemCode(game: Game, client: Client, code: string): void {
  const { role } = client;
  if (code.trim().toUpperCase() !== CARD_CODE) {
    say(client, '激活码无效');
    return;
  }
  if (!role || role.hadCard) {
    say(client, '礼包已经兑换过了');
    return;
  }
  role.hadCard = true;
  post(game, role, {
    from: '雾岭城',
    title: '礼包兑换',
    body: '这是您兑换的礼包，祝您旅途愉快。',
    items: [...CARD_GIFTS],
  });
  say(client, '兑换成功，请到邮件领取');
}
