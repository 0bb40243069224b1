import { Commands } from '../../../src/net/Commands';
import { INGOTS_A_UNIT, packs, totals } from '../../content/features/recharge';
import type { Amount } from '../../content/tables/items';
import { giveAll } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/roles';
import type { Feature, Game } from '../world/Game';
import { post } from './letters';
import { tellRecharged } from './recharge';

/** Gives things at once or, without room for them, by letter. */
function send(game: Game, client: Client, role: Role, title: string, things: readonly Amount[]): void {
  if (giveAll(client, things)) return;
  const items = things.map(([item, count]): [number, number] => [item, count]);
  post(game, role, { from: '商城', title, body: '背包已满，奖励随信附上，请及时领取。', items });
}

/** What comes with a pack at the first time, and the rewards for all recharging together. */
export const rechargeRewards: Feature = {
  start(game) {
    game.when('recharge', (client, ingots, goods) => {
      const { role } = client;
      const place = packs.findIndex(({ money }) => money * INGOTS_A_UNIT === ingots);
      if (!role || goods > 0 || place < 0 || role.recharged.first & (1 << place)) return;
      role.recharged.first |= 1 << place;
      send(game, client, role, '首充赠礼', packs[place].things);
      tellRecharged(client);
    });
    game.on(Commands.C2803, (client, payload) => {
      const { role } = client;
      const step = totals[payload.readInt32() - 1];
      if (!role || !step || role.recharged.total < step.money * INGOTS_A_UNIT) return;
      const bit = 1 << (step.id - 1);
      if (role.recharged.rewards & bit) return;
      role.recharged.rewards |= bit;
      send(game, client, role, '累充奖励', step.things);
      tellRecharged(client);
    });
    game.signed(28, 1, (_client, { recharged }) => `${recharged.total},${recharged.rewards}`);
  },
};
