import type { Amount } from '../../content/tables/rows';
import { giveAll } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { Game } from '../world/Game';
import { post } from './letters';

const DEFAULT_TITLE = '奖励补发';
/** The texts with which a letter explains why it brings a reward. */
const BAG_FULL = '背包已满';
const WAS_AWAY = '您不在时战事已了';

function sendLetter(
  game: Game,
  role: Role,
  letter: { title: string; reason: string; things: readonly Amount[] },
) {
  post(game, role, {
    from: '系统',
    title: letter.title,
    body: `${letter.reason}，奖励随信附上，请及时领取。`,
    items: letter.things.map(([item, count]) => [item, count]),
  });
}

/** Gives a player a reward. If his bag has no room for it, the reward comes with a letter. */
export function giveOrPost(
  game: Game,
  client: Client,
  things: readonly Amount[],
  title = DEFAULT_TITLE,
): void {
  const { role } = client;
  if (!role || giveAll(client, things)) return;
  say(client, `背包已满，${title}已随信寄到，请到邮件领取`);
  sendLetter(game, role, { title, reason: BAG_FULL, things });
}

/** Gives a reward to a player who may have left the game before it was decided. He then gets it with a letter. */
export function award(game: Game, role: Role, things: readonly Amount[], title = DEFAULT_TITLE): void {
  const client = game.clientOf(role.id);
  if (client) giveOrPost(game, client, things, title);
  else sendLetter(game, role, { title, reason: WAS_AWAY, things });
}
