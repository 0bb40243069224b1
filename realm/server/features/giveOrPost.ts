import type { Amount } from '../../content/tables/rows';
import { giveAll } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { Game } from '../world/Game';
import { post } from './letters';

const TITLE = '奖励补发';

const send = (game: Game, role: Role, things: readonly Amount[], title: string, why: string): void =>
  post(game, role, {
    ...{ from: '系统', title, body: `${why}，奖励随信附上，请及时领取。` },
    items: things.map(([item, count]) => [item, count]),
  });

/** Gives what was won or paid for; what a full pack has no room for comes by letter. */
export function giveOrPost(game: Game, client: Client, things: readonly Amount[], title = TITLE): void {
  const { role } = client;
  if (!role || giveAll(client, things)) return;
  say(client, `背包已满，${title}已随信寄到，请到邮件领取`);
  send(game, role, things, title, '背包已满');
}

/** The same for who may be away when it is decided: he may only load the page anew. */
export function award(game: Game, role: Role, things: readonly Amount[], title = TITLE): void {
  const client = game.clientOf(role.id);
  if (client) giveOrPost(game, client, things, title);
  else send(game, role, things, title, '您不在时战事已了');
}
