import { Commands } from '../../../src/net/Commands';
import { FLOOR_KILLS, floors, PEERLESS, peerlessRewards } from '../../content/features/peerless';
import { arrivals } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { say } from '../base/say';
import type { Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';

declare module '../base/records' {
  interface Role {
    /** How far somebody is in the tower now, and has ever been. */
    peerless: { floor: number; kills: number; best: number };
  }
}

const [FIRST] = PEERLESS;
const SHUT = 2;

/** The tower: whoever fells enough on a floor comes to the next, and is rewarded for all when he leaves. */
export function keepTower(game: Game, isClosed: (scene: number) => boolean): void {
  const { world } = game;
  const tell = (client: Client) => {
    const { floor = 0, kills = 0 } = client.role?.peerless ?? {};
    client.send(Commands.C2510, (bytes) => bytes.writeInt32(floor).writeInt32(kills));
  };
  const begin = ({ role }: Client): boolean => {
    // Whoever is in it already would lose what he has climbed.
    if (!role || isClosed(FIRST) || PEERLESS.includes(role.sceneid)) return false;
    Object.assign(role.peerless, { floor: 1, kills: 0 });
    return true;
  };
  const goTo = (client: Client, scene: number) =>
    world.transfer(client, scene, arrivals[scene].x, arrivals[scene].y);
  for (const scene of PEERLESS) world.entryRules.set(scene, (client) => scene === FIRST && begin(client));
  game.on(Commands.C2510, tell);
  game.answer(Commands.C2511, (client) => {
    if (!begin(client)) return SHUT;
    goTo(client, FIRST);
    return 0;
  });
  game.when('kill', (client, { entry }) => {
    const { peerless, sceneid } = client.role ?? {};
    if (!peerless || sceneid !== PEERLESS[peerless.floor - 1]) return;
    // Nobody climbs higher than the top.
    if (floors[peerless.floor - 1].entry !== entry || peerless.kills >= FLOOR_KILLS) return;
    peerless.kills++;
    const isCleared = peerless.kills >= FLOOR_KILLS;
    if (isCleared && peerless.floor < PEERLESS.length) {
      Object.assign(peerless, { floor: peerless.floor + 1, kills: 0 });
      goTo(client, PEERLESS[peerless.floor - 1]);
    } else if (isCleared) {
      say(client, '恭喜您登临无双塔顶！离开时即可领取全部奖励');
    }
    if (peerless.floor > peerless.best) {
      peerless.best = peerless.floor;
      client.send(Commands.C2512, (bytes) => bytes.writeInt32(peerless.best));
    }
    tell(client);
  });
  game.when('enterMap', (client) => {
    const { peerless, sceneid = 0 } = client.role ?? {};
    if (!peerless?.floor || PEERLESS.includes(sceneid)) return;
    // The floor that he has reached counts too, but not for who only looks in.
    const hasFought = peerless.floor > 1 || peerless.kills > 0;
    giveOrPost(game, client, peerlessRewards(hasFought ? peerless.floor : 0), '无双塔奖励');
    Object.assign(peerless, { floor: 0, kills: 0 });
  });
}
