import { Commands } from '../../../src/net/Commands';
import { FLOOR_KILLS, floors, PEERLESS, peerlessRewards } from '../../content/features/peerless';
import type { Creature } from '../../content/tables/rows';
import { arrivals } from '../../content/tables/world';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';

declare module '../base/records' {
  interface Role {
    /**
     * The player's progress in the tower: his floor, from 1 (0 outside), the monsters that he has killed on it, and the
     * highest floor that he has ever reached.
     */
    peerless: { floor: number; kills: number; best: number };
  }
}

const [FIRST_FLOOR] = PEERLESS;
/** Answers to a request to enter. */
const Entry = { done: 0, closed: 2 } as const;

/**
 * Adds the tower of Wushuang. A player who has killed enough monsters on a floor goes up to the next one. When he leaves, he
 * gets the rewards of all floors that he has reached. `isClosed` tells whether a map of an activity is closed now.
 */
export function addPeerlessTower(game: Game, isClosed: (scene: number) => boolean): void {
  const begin = ({ role }: Client): boolean => {
    // A player who is already inside would lose his progress.
    if (!role || isClosed(FIRST_FLOOR) || PEERLESS.includes(role.sceneid)) return false;
    role.peerless.floor = 1;
    role.peerless.kills = 0;
    return true;
  };
  for (const scene of PEERLESS)
    game.world.entryRules.set(scene, (client) => scene === FIRST_FLOOR && begin(client));
  game.on(Commands.C2510, tellProgress);
  game.answer(Commands.C2511, (client) => {
    if (!begin(client)) return Entry.closed;
    goToFloor(game, client, 1);
    return Entry.done;
  });
  game.when('kill', (client, killed) => countKill(game, client, killed));
  game.when('enterMap', (client) => {
    const { role } = client;
    if (role && role.peerless.floor > 0 && !PEERLESS.includes(role.sceneid)) endClimb(game, client, role);
  });
}

function tellProgress(client: Client): void {
  const { floor = 0, kills = 0 } = client.role?.peerless ?? {};
  client.send(Commands.C2510, (bytes) => bytes.writeInt32(floor).writeInt32(kills));
}

function goToFloor(game: Game, client: Client, floor: number): void {
  const scene = PEERLESS[floor - 1];
  game.world.transfer(client, scene, arrivals[scene].x, arrivals[scene].y);
}

/** Counts the monsters of the player's floor, until he has killed enough. */
function countKill(game: Game, client: Client, { entry }: Creature): void {
  const { role } = client;
  const floor = role?.peerless.floor ?? 0;
  if (!role || role.sceneid !== PEERLESS[floor - 1]) return;
  if (floors[floor - 1].entry !== entry || role.peerless.kills >= FLOOR_KILLS) return;
  role.peerless.kills++;
  if (role.peerless.kills >= FLOOR_KILLS) clearFloor(game, client, role);
  recordBest(client, role);
  tellProgress(client);
}

/** Brings the player to the next floor. On the highest floor he stays. */
function clearFloor(game: Game, client: Client, { peerless }: Role): void {
  if (peerless.floor === PEERLESS.length) {
    say(client, '恭喜您登临无双塔顶！离开时即可领取全部奖励');
    return;
  }
  peerless.floor += 1;
  peerless.kills = 0;
  goToFloor(game, client, peerless.floor);
}

function recordBest(client: Client, { peerless }: Role): void {
  if (peerless.floor <= peerless.best) return;
  peerless.best = peerless.floor;
  client.send(Commands.C2512, (bytes) => bytes.writeInt32(peerless.best));
}

/** Gives the rewards to a player who has left the tower. If he has killed nothing, he gets none. */
function endClimb(game: Game, client: Client, { peerless }: Role): void {
  const hasFought = peerless.floor > 1 || peerless.kills > 0;
  giveOrPost(game, client, peerlessRewards(hasFought ? peerless.floor : 0), '无双塔奖励');
  peerless.floor = 0;
  peerless.kills = 0;
}
