import { Commands } from '../../../src/net/Commands';
import { firstGifts } from '../../content/features/firstRecharge';
import type { Client } from '../base/Client';
import { serverAge, unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature } from '../world/Game';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** The realm's day of the first recharge, 0 before it; gifts taken, a bit for each day. */
    firstRecharge: { day: number; taken: number };
  }
}

const DAYS = 3;
const LASTS = 43_200;
/** While the offer lasts, so much more comes with each recharge. */
const BONUS = 0.5;

const dayOf = ({ firstRecharge: { day } }: Role): number => (day > 0 ? serverAge() - day + 1 : 0);

function tell(client: Client): void {
  const { role } = client;
  if (!role) return;
  client.send(Commands.C2506, (bytes) => bytes.writeInt32(dayOf(role)).writeInt32(role.firstRecharge.taken));
}

/** Gifts for the first recharge, and an offer for half a day. */
export const firstRecharge: Feature = {
  fields: () => ({ firstRecharge: { day: 0, taken: 0 } }),

  start(game) {
    let offer = unixTime();
    const tellOffer = (client: Client) => client.send(Commands.C2513, (bytes) => bytes.writeInt32(offer));
    game.when('login', tellOffer);
    game.gmCommand('offer', 'begins the offer of half a day anew', ({ client }) => {
      offer = unixTime();
      tellOffer(client);
    });

    game.on(Commands.C2506, tell);
    game.when('newDay', tell);
    game.when('recharge', (client, ingots, goods) => {
      const { role } = client;
      if (!role) return;
      role.firstRecharge.day ||= serverAge();
      if (goods === 0 && unixTime() < offer + LASTS) {
        role.ingot += Math.floor(ingots * BONUS);
        client.tellRole(['ingot']);
      }
      tell(client);
    });
    game.answer(Commands.C2507, (client, role, payload) => {
      const day = payload.readInt32();
      const bit = 1 << (day - 1);
      const isDue = day >= 1 && day <= Math.min(dayOf(role), DAYS) && (role.firstRecharge.taken & bit) === 0;
      if (isDue && giveOrSay(client, firstGifts[day - 1])) role.firstRecharge.taken |= bit;
      tell(client);
      return undefined;
    });
  },
};
