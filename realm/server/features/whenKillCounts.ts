import type { Creature } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import { isBoss } from '../world/Combat';
import type { Game } from '../world/Game';
import { findTeam } from './findTeam';

/**
 * Calls a function for each player for whom a killed monster counts. Only one player can win a boss, so it also counts
 * for the players of his team who are on its map.
 */
export function whenKillCounts(game: Game, handler: (client: Client, killed: Creature) => void): void {
  game.when('kill', (client, killed, thing) => {
    const winners = isBoss(killed) ? findTeam(game, client, thing) : [client];
    for (const winner of winners) handler(winner, killed);
  });
}
