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
import type { Feature } from '../world/Game';
import { sell } from './giveOrSay';
import { post } from './letters';

declare module '../base/records' {
  interface Role {
    /** What was taken of the platforms' gifts: a bit for each. */
    platforms: { hall: number; member: number; kelvo: number; pelvu: number };
    /** The code of the game card was used. */
    hadCard: boolean;
  }
}

/** What is written on every game card of the realm, and what it brings. */
const CARD_CODE = 'WULING';
const CARD_GIFTS: readonly [item: number, count: number][] = [
  [1019095, 88],
  [10202, 1],
];

type Book = keyof Role['platforms'];

/** Everybody here is a member of some standing. */
const [HALL_LEVEL, SARDO_LEVEL, MEMBER_LEVEL] = [2, 3, 4];

/** What the publishers' platforms give their players. */
export const platforms: Feature = {
  fields: () => ({ platforms: { hall: 0, member: 0, kelvo: 0, pelvu: 0 }, hadCard: false }),

  start(game) {
    const tellRuvo = (client: Client) =>
      client.sendJson(Commands.C2566, {
        ...{ hall_level: HALL_LEVEL, sardo_level: SARDO_LEVEL, login_day: client.role?.daily.days ?? 0 },
        ...{
          flag: client.role?.platforms.hall,
          vip_level: MEMBER_LEVEL,
          vip_flag: client.role?.platforms.member,
        },
      });
    const tellKelvo = (client: Client) =>
      client.sendJson(Commands.C2571, {
        ...{ name_isget: 0, phone_isget: 0, vip_level: MEMBER_LEVEL, flag: client.role?.platforms.kelvo },
      });
    const tellPelvu = (client: Client) =>
      client.send(Commands.C2579, (bytes) => bytes.writeInt32(client.role?.platforms.pelvu ?? 0));
    /** Gives each gift once, and tells how all stand now. */
    const claims = (
      command: Commands,
      book: Book,
      gifts: readonly PlatformGift[],
      tell: (client: Client) => void,
    ) =>
      game.on(command, (client, payload) => {
        const { role } = client;
        const id = payload.readInt32();
        const gift = gifts.find((one) => one.id === id);
        const bit = 1 << (id - 1);
        const { price = 0 } = gift ?? {};
        const isOpen = role && gift && (role.platforms[book] & bit) === 0;
        if (isOpen && sell(client, gift.items, [[INGOTS, price]])) {
          role.platforms[book] |= bit;
          const { title } = gift;
          if (title && !role.fashions.some((one) => one.id === title))
            role.fashions.push({ id: title, worn: false });
          if (title) client.tellWholeRole();
        }
        tell(client);
      });
    // What a code brings comes by letter.
    game.on(Commands.C2480, (client, payload) => {
      const { role } = client;
      const isKnown = payload.readUTFString().trim().toUpperCase() === CARD_CODE;
      if (!role || role.hadCard || !isKnown) {
        say(client, isKnown ? '礼包已经兑换过了' : '激活码无效');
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
    });
    for (const command of [Commands.C1998, Commands.C1999]) game.on(command, () => {});
    game.when('login', tellRuvo);
    game.on(Commands.C2571, tellKelvo);
    game.on(Commands.C2579, tellPelvu);
    claims(Commands.C2567, 'hall', hallGifts, tellRuvo);
    claims(Commands.C2570, 'member', memberGifts, tellRuvo);
    claims(Commands.C2572, 'kelvo', kelvoGifts, tellKelvo);
    claims(Commands.C2580, 'pelvu', pelvuGifts, tellPelvu);
    game.dayData.hallFlag = ({ platforms: { hall } }) => hall;
    game.dayData.hallLoginDays = ({ daily }) => daily.days;
  },
};
