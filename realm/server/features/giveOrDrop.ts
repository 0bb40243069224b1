import type { Amount } from '../../content/tables/rows';
import { giveAll } from '../base/bag';
import type { Client } from '../base/Client';
import type { Game } from '../world/Game';

/** Gives what was won; what a full pack has no room for lies at the player's feet. */
export function giveOrDrop({ world }: Game, client: Client, rewards: readonly Amount[]): void {
  const { role, room } = client;
  if (!role || giveAll(client, rewards)) return;
  const { id, sceneid: scene, x, y } = role;
  for (const [item, num] of rewards) world.drop({ scene, x, y, room }, item, num, id);
}
