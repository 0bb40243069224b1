import { Commands } from '../../../src/net/Commands';
import { privileges as cards } from '../../content/features/privileges';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature, Game, GameMaster } from '../world/Game';
import { tellDragon } from './dragonSoul';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** The second at which each of the player's privilege cards ends, by the card's id. */
    privileges: Record<number, number>;
    /** Ids of the cards whose reward was claimed today. */
    privilegesTaken: number[];
  }
}

const DAY = 86_400;

/** Privilege cards, which are valid for a month and give a reward each day. */
export const privileges: Feature = {
  fields: () => ({ privileges: {} }),
  daily: () => ({ privilegesTaken: [] }),

  start(game) {
    game.on(Commands.C2808, tellCards);
    game.when('login', tellCards);
    game.when('newDay', tellCards);
    game.when('recharge', (client, _ingots, goods) => addCard(game, client, goods));
    game.on(Commands.C2809, (client, payload) => claimReward(client, payload.readUint32()), tellCards);
    game.gmCommand('card_KIND_[SECONDS]', 'has a card of privilege end in so many seconds', endCard);
  },
};

/** Whether a player has a privilege card that is valid now. */
export const holdsCard = ({ privileges }: Role, card: number): boolean =>
  (privileges?.[card] ?? 0) > unixTime();

function tellCards(client: Client): void {
  const { privileges = {}, privilegesTaken = [] } = client.role ?? {};
  client.send(Commands.C2808, (bytes) => {
    bytes.writeInt32(cards.length);
    for (const { id } of cards) {
      const endsAt = privileges[id] ?? 0;
      bytes.writeUint32(id).writeUint32(endsAt > unixTime() ? endsAt : 0);
      bytes.writeUint32(privilegesTaken.includes(id) ? 1 : 0);
    }
  });
}

/** The player has paid for some goods. If they are a card, it is valid for a month longer, and he gets its gifts. */
function addCard(game: Game, client: Client, goods: number): void {
  const { role } = client;
  const card = cards.find((one) => one.goods === goods);
  if (!role || !card) return;
  const startsAt = Math.max(role.privileges[card.id] ?? 0, unixTime());
  role.privileges[card.id] = startsAt + card.days * DAY;
  giveOrPost(game, client, card.bonus, '特权卡奖励');
  role.dragon.supers += card.bursts;
  tellDragon(client, role);
  tellCards(client);
}

/** Gives the reward of a card, once a day. */
function claimReward(client: Client, id: number): void {
  const { role } = client;
  const card = cards.find((one) => one.id === id);
  if (!role || !card || !holdsCard(role, id) || role.privilegesTaken.includes(id)) return;
  if (giveOrSay(client, card.daily)) role.privilegesTaken.push(id);
}

/** Makes a card end after some seconds. The client offers the player a new one. */
function endCard({ client, role }: GameMaster, id = 1, seconds = 60): void {
  role.privileges[id] = unixTime() + seconds;
  tellCards(client);
  client.send(Commands.C2810, (bytes) => bytes.writeUint8(id));
}
