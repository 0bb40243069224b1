import { Commands } from '../../../src/net/Commands';
import {
  firefox,
  grounds,
  herds,
  pig,
  springGift,
  springs,
  TICKETS,
  TICKETS_EACH,
} from '../../content/features/days';
import { arrivals } from '../../content/tables/world';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { say } from '../base/say';
import { monster, type Thing } from '../base/things';
import type { Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { keepTower } from './peerlessTower';

const [LAYERS, [SPRING], [PASTURE]] = [grounds[101], grounds[106], grounds[115]];
/** Pages of the panel beside the fight; the client opens those of the other maps by itself. */
const PANEL = 506;
const PAGES = new Map([...LAYERS.map((scene) => [scene, 0] as const), [PASTURE, 4]]);
const SPRING_MS = 5000;
/** Experience for each level and time. */
const SOAKED = 6;

/** Opens and closes the maps of activities. */
interface Grounds {
  open(scenes: readonly number[]): void;
  close(scenes: readonly number[]): void;
  isClosed(scene: number): boolean;
}

/** What takes place on the maps of activities while they are open. */
export function keepGrounds(game: Game): Grounds {
  const { world } = game;
  const closed = new Set(Object.values(grounds).flat());
  const isOpen = (client: Client, scene: number): boolean => {
    if (closed.has(scene)) say(client, '活动尚未开始！');
    return !closed.has(scene);
  };
  for (const scene of closed) world.entryRules.set(scene, (client) => isOpen(client, scene));
  for (const [i, ticket] of TICKETS.entries())
    world.entryRules.set(
      LAYERS[i + 1],
      (client) => isOpen(client, LAYERS[i + 1]) && pay(client, [[ticket, TICKETS_EACH]]),
    );
  game.when('enterMap', (client) => {
    const page = PAGES.get(client.role?.sceneid ?? 0);
    if (page === undefined) return;
    client.send(Commands.C1989, (bytes) =>
      bytes.writeUint8(0).writeUint16(PANEL).writeUint8(page).writeUint8(0).writeUint8(0),
    );
  });
  keepTower(game, (scene) => closed.has(scene));
  soak(game);
  const release = herd(game);

  const bless = () => {
    for (const { id, sceneid } of [...game.players()]) {
      const client = sceneid === SPRING && game.clientOf(id);
      if (client) giveOrPost(game, client, springGift, '灵泉赠礼');
    }
  };
  const thingsOn = (scene: number): Thing[] =>
    [...world.things.values()].filter((thing) => thing.scene === scene && thing.creature);
  return {
    isClosed: (scene) => closed.has(scene),
    open(scenes) {
      for (const scene of scenes) {
        closed.delete(scene);
        const home = { ...arrivals[scene], reach: 24 };
        for (const [creature, count] of herds[scene] ?? [])
          for (let i = 0; i < count; i++)
            world.add({ ...monster(creature, scene, home), staysDead: scene === PASTURE });
        if (scene === PASTURE) release();
      }
    },
    close(scenes) {
      for (const scene of scenes) {
        if (scene === SPRING) bless();
        closed.add(scene);
        for (const thing of thingsOn(scene)) world.remove(thing);
      }
    },
  };
}

/** The spring gives experience to whoever stands in it, and more on its sources. */
function soak(game: Game): void {
  game.every(SPRING_MS, () => {
    for (const { id, sceneid, x, y, level } of [...game.players()]) {
      const client = sceneid === SPRING && game.clientOf(id);
      const [, , times = 1] = springs.find((one) => one[0] === x && one[1] === y) ?? [];
      if (client) game.combat.giveExperience(client, SOAKED * level * times);
    }
  });
}

/** When all pigs have fallen, what they followed comes. Returns what begins it anew. */
function herd(game: Game): () => void {
  const { world } = game;
  let hasCome = false;
  const count = (entry: number) =>
    [...world.things.values()].filter(
      ({ scene, creature, hp }) => scene === PASTURE && creature?.entry === entry && hp > 0,
    ).length;
  const tell = (client: Client) =>
    client.send(Commands.C2525, (bytes) =>
      bytes.writeUint32(count(pig.entry)).writeUint32(count(firefox.entry)),
    );
  game.on(Commands.C2525, tell);
  game.when('kill', (_client, { entry }) => {
    if (entry !== pig.entry && entry !== firefox.entry) return;
    if (!hasCome && count(pig.entry) === 0) {
      hasCome = true;
      world.add({ ...monster(firefox, PASTURE, { ...arrivals[PASTURE], reach: 8 }), staysDead: true });
    }
    for (const { id, sceneid } of game.players()) {
      const client = sceneid === PASTURE && game.clientOf(id);
      if (client) tell(client);
    }
  });
  return () => {
    hasCome = false;
  };
}
