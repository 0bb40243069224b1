import type { Client } from '../base/Client';
import { say } from '../base/say';

/**
 * Keeps a captain from leaving for a dungeon without his team. Returns true if some of its players aren't at the gathering
 * place, and names them to the captain.
 */
export function refuseWhileApart(captain: Client, players: readonly Client[], gathering: number): boolean {
  const apart = players.flatMap(({ role }) => (role && role.sceneid !== gathering ? [role.name] : []));
  if (apart.length > 0) say(captain, `${apart.join('、')}还没有到集合地点，无法出发`);
  return apart.length > 0;
}
