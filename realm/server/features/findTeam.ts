import type { Client } from '../base/Client';
import type { Game } from '../world/Game';

/** The player, and the players of his team who are on the same map. */
export function findTeam(game: Game, client: Client): Client[] {
  const { role: own, room } = client;
  const team = game.world.teamOf(own?.id ?? 0);
  const others = [...game.players()]
    .filter(({ id, sceneid }) => team > 0 && team === game.world.teamOf(id) && sceneid === own?.sceneid)
    .flatMap(({ id }) => game.clientOf(id) ?? [])
    .filter((other) => other !== client && other.room === room);
  return [client, ...others];
}
