import { Commands } from '../../../src/net/Commands';
import { INGOTS_A_UNIT, packs, totals } from '../../content/features/recharge';
import type { Feature } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { tellRecharged } from './recharge';

/** What comes with a pack at the first time, and the rewards for all recharging together. */
export const rechargeRewards: Feature = {
  start(game) {
    game.when('recharge', (client, ingots, goods) => {
      const { role } = client;
      const place = packs.findIndex(({ money }) => money * INGOTS_A_UNIT === ingots);
      if (!role || goods > 0 || place < 0 || role.recharged.first & (1 << place)) return;
      role.recharged.first |= 1 << place;
      giveOrPost(game, client, packs[place].things, '首充赠礼');
      tellRecharged(client);
    });
    game.on(
      Commands.C2803,
      (client, payload) => {
        const { role } = client;
        const step = totals[payload.readInt32() - 1];
        if (!role || !step || role.recharged.total < step.money * INGOTS_A_UNIT) return;
        const bit = 1 << (step.id - 1);
        if (role.recharged.rewards & bit) return;
        role.recharged.rewards |= bit;
        giveOrPost(game, client, step.things, '累充奖励');
      },
      tellRecharged,
    );
    game.answerSigned(28, 1, (_client, { recharged }) => `${recharged.total},${recharged.rewards}`);
  },
};
