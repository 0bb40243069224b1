import { Commands } from '../../../src/net/Commands';
import { BOOK_GIFT, TRIAL_CARD } from '../../content/features/suitBook';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Feature } from '../world/Game';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** The gift of the book of suits was taken. */
    bookGift: boolean;
    /** Until when the power to paralyse is tried out. */
    trialUntil: number;
  }
}

const TRIAL_SECONDS = 600;
/** In hundredths of a percent. */
const TRIAL_CHANCE = 1000;

const tellGift = (client: Client) =>
  client.send(Commands.C2526, (bytes) => bytes.writeInt32(client.role?.bookGift ? 1 : 0));

const tellTrial = (client: Client) =>
  client.send(Commands.C2804, (bytes) => bytes.writeInt32(client.role?.trialUntil ?? 0));

/** The gift of the book of suits, and the trial of a power that war souls have. */
export const suitBook: Feature = {
  fields: () => ({ bookGift: false, trialUntil: 0 }),
  bonus: ({ trialUntil }, column) => (column === 'paralysis' && trialUntil > unixTime() ? TRIAL_CHANCE : 0),

  start(game) {
    game.on(Commands.C2526, tellGift);
    game.answer(Commands.C2527, (client, role) => {
      if (!role.bookGift) role.bookGift = giveOrSay(client, [[BOOK_GIFT, 1]]);
      tellGift(client);
      return undefined;
    });
    game.when('login', tellTrial);
    game.onItemUse(TRIAL_CARD, (client, role) => {
      role.trialUntil = unixTime() + TRIAL_SECONDS;
      tellTrial(client);
      return true;
    });
  },
};
