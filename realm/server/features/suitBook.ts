import { Commands } from '../../../src/net/Commands';
import { BOOK_GIFT, TRIAL_CARD } from '../../content/features/suitBook';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Feature } from '../world/Game';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** Whether the player has claimed the gift of the book of suits. */
    bookGift: boolean;
    /** The second until which the player can try out paralysing hits; 0 before the trial. */
    trialUntil: number;
  }
}

const TRIAL_SECONDS = 600;
/** Chance that a hit paralyses its target during the trial, in hundredths of a percent. */
const TRIAL_CHANCE = 1000;

/** The gift of the book of suits, and a card with which players try out paralysing hits. */
export const suitBook: Feature = {
  fields: () => ({ bookGift: false, trialUntil: 0 }),
  bonus: ({ trialUntil }, column) => (column === 'paralysis' && trialUntil > unixTime() ? TRIAL_CHANCE : 0),

  start(game) {
    game.on(Commands.C2526, tellGift);
    game.on(Commands.C2527, claimGift, tellGift);
    game.when('login', tellTrial);
    game.onItemUse(TRIAL_CARD, (client, role, _params, count) => {
      // A card that is used during a trial makes it longer.
      role.trialUntil = Math.max(role.trialUntil, unixTime()) + TRIAL_SECONDS * count;
      tellTrial(client);
      return count;
    });
  },
};

function claimGift(client: Client): void {
  const { role } = client;
  if (role && !role.bookGift) role.bookGift = giveOrSay(client, [[BOOK_GIFT, 1]]);
}

function tellGift(client: Client): void {
  client.send(Commands.C2526, (bytes) => bytes.writeInt32(client.role?.bookGift ? 1 : 0));
}

function tellTrial(client: Client): void {
  client.send(Commands.C2804, (bytes) => bytes.writeInt32(client.role?.trialUntil ?? 0));
}
