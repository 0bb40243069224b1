import type { Amount } from '../../content/tables/items';
import { giveAll } from '../base/bag';
import type { Client } from '../base/Client';
import type { Game } from '../world/Game';
import { post } from './letters';

/** Gives what was paid for; what a full pack has no room for comes by letter. */
export function giveOrPost(game: Game, client: Client, title: string, things: readonly Amount[]): void {
  const { role } = client;
  if (!role || giveAll(client, things)) return;
  const items = things.map(([item, count]): [number, number] => [item, count]);
  post(game, role, { from: '商城', title, body: '背包已满，奖励随信附上，请及时领取。', items });
}
