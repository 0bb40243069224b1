import { Commands } from '../../../src/net/Commands';
import { privileges as cards } from '../../content/features/privileges';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { tellDragon } from './turns';

declare module '../base/records' {
  interface Role {
    /** Until when the cards of privilege are valid, and which have given their reward today. */
    privileges: Record<number, number>;
    privilegesTaken: number[];
  }
}

const DAY = 86_400;

export const holdsCard = ({ privileges }: Role, card: number): boolean =>
  (privileges?.[card] ?? 0) > unixTime();

function tell(client: Client): void {
  const { privileges = {}, privilegesTaken = [] } = client.role ?? {};
  client.send(Commands.C2808, (bytes) => {
    bytes.writeInt32(cards.length);
    for (const { id } of cards) {
      const end = privileges[id] ?? 0;
      bytes
        .writeUint32(id)
        .writeUint32(end > unixTime() ? end : 0)
        .writeUint32(privilegesTaken.includes(id) ? 1 : 0);
    }
  });
}

/** Adds a month, after what is left of the last one. */
function sell(game: Game, client: Client, goods: number): void {
  const { role } = client;
  const card = cards.find((one) => one.goods === goods);
  if (!role || !card) return;
  const left = Math.max(role.privileges[card.id] ?? 0, unixTime());
  role.privileges[card.id] = left + card.days * DAY;
  giveOrPost(game, client, card.bonus, '特权卡奖励');
  role.dragon.supers += card.bursts;
  tellDragon(client, role);
  tell(client);
}

/** Cards of privilege, each for a month. */
export const privileges: Feature = {
  fields: () => ({ privileges: {} }),
  daily: () => ({ privilegesTaken: [] }),

  start(game) {
    game.on(Commands.C2808, tell);
    game.when('login', tell);
    game.when('newDay', tell);
    game.when('recharge', (client, _ingots, goods) => sell(game, client, goods));
    game.answer(Commands.C2809, (client, role, payload) => {
      const kind = payload.readUint32();
      const card = cards.find(({ id }) => id === kind);
      const isDue = card && holdsCard(role, kind) && !role.privilegesTaken.includes(kind);
      if (isDue && giveOrSay(client, card.daily)) role.privilegesTaken.push(kind);
      tell(client);
      return undefined;
    });
    game.gmCommand(
      'card_KIND_[SECONDS]',
      'has a card of privilege end in so many seconds',
      ({ client, role }, kind = 1, left = 60) => {
        role.privileges[kind] = unixTime() + left;
        tell(client);
        client.send(Commands.C2810, (bytes) => bytes.writeUint8(kind));
      },
    );
  },
};
