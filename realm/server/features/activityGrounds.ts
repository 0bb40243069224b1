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
import { openWindow } from '../base/openWindow';
import { say } from '../base/say';
import { monster } from '../base/things';
import type { Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { addPeerlessTower } from './peerlessTower';

/** The three maps of the chasm, from the top to the bottom. */
const CHASM = grounds[101];
const [SPRING] = grounds[106];
/** The pasture: the map of an activity in which players kill pigs. */
const [PASTURE] = grounds[115];

/** The window beside the map that describes the activity. */
const PANEL = 506;
/** The page of the panel, by map. The client itself opens the panel on the maps of the other activities. */
const PANEL_PAGES = new Map([...CHASM.map((scene) => [scene, 0] as const), [PASTURE, 4]]);

const SPRING_MS = 5000;
/** Experience that a player in the hot spring gets every `SPRING_MS`, for each of his levels. */
const SPRING_EXPERIENCE = 6;
/** Monsters appear at most this many cells from the entrance of their map. */
const HERD_CELLS = 24;
const FOX_CELLS = 8;

/** All connected players on a map. */
function clientsOn(game: Game, scene: number): Client[] {
  const players = [...game.players()].filter(({ sceneid }) => sceneid === scene);
  return players.flatMap(({ id }) => game.clientOf(id) ?? []);
}

/** Opens the panel when the player enters a map that has a page in it. */
function showPanel(client: Client): void {
  const page = PANEL_PAGES.get(client.role?.sceneid ?? 0);
  if (page !== undefined) openWindow(client, PANEL, page);
}

/** The maps of activities. The calendar opens and closes them. */
export class ActivityGrounds {
  private readonly closed = new Set(Object.values(grounds).flat());
  private readonly pasture: Pasture;

  constructor(private readonly game: Game) {
    this.addEntryRules();
    game.when('enterMap', showPanel);
    addPeerlessTower(game, (scene) => this.isClosed(scene));
    game.every(SPRING_MS, () => this.giveSpringExperience());
    this.pasture = new Pasture(game);
  }

  isClosed(scene: number): boolean {
    return this.closed.has(scene);
  }

  /** Lets players in, and adds the monsters. */
  open(scenes: readonly number[]): void {
    for (const scene of scenes) {
      this.closed.delete(scene);
      this.addHerds(scene);
      if (scene === PASTURE) this.pasture.expectFox();
    }
  }

  /** Lets nobody in any more, and removes the monsters. The players who are still there stay. */
  close(scenes: readonly number[]): void {
    for (const scene of scenes) {
      if (scene === SPRING) this.giveSpringGifts();
      this.closed.add(scene);
      this.removeMonsters(scene);
    }
  }

  private addEntryRules(): void {
    const { entryRules } = this.game.world;
    for (const scene of this.closed) entryRules.set(scene, (client) => this.checkOpen(client, scene));
    for (const [i, ticket] of TICKETS.entries()) {
      const scene = CHASM[i + 1];
      entryRules.set(
        scene,
        (client) => this.checkOpen(client, scene) && pay(client, [[ticket, TICKETS_EACH]]),
      );
    }
  }

  /** Returns whether a map is open. Tells the player when it isn't. */
  private checkOpen(client: Client, scene: number): boolean {
    if (!this.isClosed(scene)) return true;
    say(client, '活动尚未开始！');
    return false;
  }

  private addHerds(scene: number): void {
    const home = { ...arrivals[scene], reach: HERD_CELLS };
    for (const [creature, count] of herds[scene] ?? []) {
      for (let i = 0; i < count; i++)
        this.game.world.add({ ...monster(creature, scene, home), staysDead: scene === PASTURE });
    }
  }

  private removeMonsters(scene: number): void {
    const { world } = this.game;
    const monsters = [...world.things.values()].filter((thing) => thing.scene === scene && thing.creature);
    for (const thing of monsters) world.remove(thing);
  }

  /** Gives experience to the players in the hot spring. On the cells of its sources they get several times as much. */
  private giveSpringExperience(): void {
    for (const client of clientsOn(this.game, SPRING)) {
      if (!client.role) continue;
      const { x, y, level } = client.role;
      const [, , times = 1] = springs.find(([sourceX, sourceY]) => sourceX === x && sourceY === y) ?? [];
      this.game.combat.giveExperience(client, SPRING_EXPERIENCE * level * times);
    }
  }

  /** Gives a gift to the players who are in the hot spring when it closes. */
  private giveSpringGifts(): void {
    for (const client of clientsOn(this.game, SPRING)) giveOrPost(this.game, client, springGift, '灵泉赠礼');
  }
}

/** The pasture: when all its pigs are dead, the fox appears. */
class Pasture {
  private hasFoxCome = false;

  constructor(private readonly game: Game) {
    game.on(Commands.C2525, (client) => this.tellCounts(client));
    game.when('kill', (_client, { entry }) => this.onKill(entry));
  }

  /** Makes the fox appear again when the next herd of pigs is dead. */
  expectFox(): void {
    this.hasFoxCome = false;
  }

  private onKill(entry: number): void {
    if (entry !== pig.entry && entry !== firefox.entry) return;
    if (!this.hasFoxCome && this.countLiving(pig.entry) === 0) this.addFox();
    for (const client of clientsOn(this.game, PASTURE)) this.tellCounts(client);
  }

  private addFox(): void {
    this.hasFoxCome = true;
    const home = { ...arrivals[PASTURE], reach: FOX_CELLS };
    this.game.world.add({ ...monster(firefox, PASTURE, home), staysDead: true });
  }

  private countLiving(entry: number): number {
    return [...this.game.world.things.values()].filter(
      ({ scene, creature, hp }) => scene === PASTURE && creature?.entry === entry && hp > 0,
    ).length;
  }

  private tellCounts(client: Client): void {
    client.send(Commands.C2525, (bytes) =>
      bytes.writeUint32(this.countLiving(pig.entry)).writeUint32(this.countLiving(firefox.entry)),
    );
  }
}
