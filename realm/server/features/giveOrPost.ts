import type { Amount } from '../../content/tables/rows';
import { giveAll } from '../base/bag';
import type { Client } from '../base/Client';
import { say } from '../base/say';
import type { Game } from '../world/Game';
import { post } from './letters';

/** Gives what was won or paid for; what a full pack has no room for comes by letter. */
export function giveOrPost(game: Game, client: Client, things: readonly Amount[], title = '奖励补发'): void {
  const { role } = client;
  if (!role || giveAll(client, things)) return;
  say(client, `背包已满，${title}已随信寄到，请到邮件领取`);
  const items = things.map(([item, count]): [number, number] => [item, count]);
  post(game, role, { from: '系统', title, body: '背包已满，奖励随信附上，请及时领取。', items });
}
