import { Commands } from '../../../src/net/Commands';
import { INGOTS_A_UNIT, packs, totals } from '../../content/features/recharge';
import type { Client } from '../base/Client';
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { tellRecharged } from './recharge';

/** Gifts for the first recharge of each amount, and rewards for the total. */
export const rechargeRewards: Feature = {
  start(game) {
    game.when('recharge', (client, ingots, goods) => {
      if (goods === 0) giveFirstGift(game, client, ingots);
    });
    game.on(
      Commands.C2803,
      (client, payload) => claimTotalReward(game, client, payload.readInt32()),
      tellRecharged,
    );
    game.answerSigned(28, 1, (_client, { recharged }) => `${recharged.total},${recharged.rewards}`);
  },
};

/** Gives the gift for an amount if the player recharges it for the first time. */
function giveFirstGift(game: Game, client: Client, ingots: number): void {
  const { role } = client;
  const i = packs.findIndex(({ money }) => money * INGOTS_A_UNIT === ingots);
  const bit = 1 << i;
  if (!role || i < 0 || role.recharged.first & bit) return;
  role.recharged.first |= bit;
  giveOrPost(game, client, packs[i].things, '首充赠礼');
  tellRecharged(client);
}

/** Gives a reward for the total of recharged ingots. `number` is its place in the list, from 1. */
function claimTotalReward(game: Game, client: Client, number: number): void {
  const { role } = client;
  const reward = totals[number - 1];
  if (!role || !reward || role.recharged.total < reward.money * INGOTS_A_UNIT) return;
  const bit = 1 << (reward.id - 1);
  if (role.recharged.rewards & bit) return;
  role.recharged.rewards |= bit;
  giveOrPost(game, client, reward.things, '累充奖励');
}
