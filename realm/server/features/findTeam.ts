import type { Client } from '../base/Client';
import type { Thing } from '../base/things';
import type { Game } from '../world/Game';

/** The player, and the players of his team who are on the map of a monster that he has killed. */
export function findTeam(game: Game, client: Client, { scene, room = 0 }: Thing): Client[] {
  const team = game.world.teamOf(client.role?.id ?? 0);
  const others = [...game.players()]
    .filter(({ id, sceneid }) => team > 0 && team === game.world.teamOf(id) && sceneid === scene)
    .flatMap(({ id }) => game.clientOf(id) ?? [])
    .filter((other) => other !== client && other.room === room);
  return [client, ...others];
}
