import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { firstGifts } from '../../content/features/firstRecharge';
import type { Client } from '../base/Client';
import { serverAge, unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    firstRecharge: {
      /** The server's day on which the player has recharged for the first time; 0 before that. */
      day: number;
      /** Gifts that the player has claimed: bit 0 for the gift of the first day, and so on. */
      taken: number;
    };
  }
}

/** Number of days on which there is a gift, beginning with the day of the first recharge. */
const GIFT_DAYS = 3;
/** Duration of the offer in seconds: half a day. */
const OFFER_SECONDS = 43_200;
/** Share of the recharged ingots that the player gets on top while the offer lasts. */
const OFFER_BONUS = 0.5;

/** The day since the first recharge: 1 on the day itself, 0 before it. */
const dayOf = ({ firstRecharge: { day } }: Role): number => (day > 0 ? serverAge() - day + 1 : 0);

function tellGifts(client: Client): void {
  const { role } = client;
  if (!role) return;
  client.send(Commands.C2506, (bytes) => bytes.writeInt32(dayOf(role)).writeInt32(role.firstRecharge.taken));
}

/** Gives the gift of a day, once, and not before that day. */
function claimGift(client: Client, payload: GameByteArray): void {
  const { role } = client;
  if (!role) return;
  const day = payload.readInt32();
  const bit = 1 << (day - 1);
  const hasBegun = day >= 1 && day <= Math.min(dayOf(role), GIFT_DAYS);
  const isClaimed = (role.firstRecharge.taken & bit) !== 0;
  if (hasBegun && !isClaimed && giveOrSay(client, firstGifts[day - 1])) role.firstRecharge.taken |= bit;
}

/** For half a day after the start of the server, players get more ingots when they recharge. */
class RechargeOffer {
  private begunAt = unixTime();

  restart(): void {
    this.begunAt = unixTime();
  }

  tell(client: Client): void {
    client.send(Commands.C2513, (bytes) => bytes.writeInt32(this.begunAt));
  }

  /** Adds the bonus to a recharge. There is none for goods that the player has paid for directly. */
  addBonus(client: Client, role: Role, ingots: number, goods: number): void {
    if (goods !== 0 || unixTime() >= this.begunAt + OFFER_SECONDS) return;
    role.ingot += Math.floor(ingots * OFFER_BONUS);
    client.tellRole(['ingot']);
  }
}

function addOffer(game: Game): RechargeOffer {
  const offer = new RechargeOffer();
  game.when('login', (client) => offer.tell(client));
  game.gmCommand('offer', 'begins the half-day offer for recharges again', ({ client }) => {
    offer.restart();
    offer.tell(client);
  });
  return offer;
}

/** Gifts for the first recharge, and an offer for recharges that lasts half a day. */
export const firstRecharge: Feature = {
  fields: () => ({ firstRecharge: { day: 0, taken: 0 } }),

  start(game) {
    const offer = addOffer(game);
    game.on(Commands.C2506, tellGifts);
    game.on(Commands.C2507, claimGift, tellGifts);
    game.when('newDay', tellGifts);
    game.when('recharge', (client, ingots, goods) => {
      const { role } = client;
      if (!role) return;
      role.firstRecharge.day ||= serverAge();
      offer.addBonus(client, role, ingots, goods);
      tellGifts(client);
    });
  },
};
