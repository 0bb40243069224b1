import { JobEnum } from '../../../../src/core/enums';
import { ZelMapUtil } from '../../../../src/grid/ZelMapUtil';
import { CITY, gates, PALACE } from '../../../content/features/siege';
import type { Point } from '../../../content/maps/plan';
import { HIDDEN } from '../../../content/tables/buffs';
import { monster, type Thing } from '../../base/things';
import type { Game } from '../../world/Game';
import { townsman } from '../../world/inhabitants';

export interface GuildSign {
  id: number;
  name: string;
}

/** Guilds of the town that besiege the city, whoever holds it. */
export const TOWN_GUILDS: readonly GuildSign[] = [
  { id: 1, name: '雾岭盟' },
  { id: 3, name: '听雪楼' },
  { id: 5, name: '铁血堂' },
];

/** Where they meet: beside the gates and about the town, so that nobody fights in a crowd. */
const FIELDS = [
  ...[
    [65, 86],
    [61, 97],
    [43, 73],
    [57, 73],
    [39, 91],
    [47, 104],
  ],
  ...[
    [73, 79],
    [73, 100],
    [37, 82],
    [65, 66],
    [51, 65],
    [36, 103],
    [59, 106],
  ],
];
/** Half of them hold the city. */
const FIGHTERS = FIELDS.length * 8;
const GUARDS = 4;
const [SEES, STRAYS] = [6, 3];
const [HP, DAMAGE] = [1500, 60];
const DIRECTIONS = [0, 1, 2, 3, 4, 5, 6, 7];
const THRONE = { x: 25, y: 32 };

/** Who fights for the city besides the players: each guild's people, and the gates. */
export class Army {
  readonly gates = new Map<number, Thing>();
  private readonly soldiers = new Set<Thing>();

  constructor(private readonly game: Game) {
    game.world.fightInWar = (thing) => this.fight(thing);
  }

  get isThere(): boolean {
    return this.soldiers.size > 0;
  }

  /** Everybody takes his place: on each field some of those who hold the city, and as many others. */
  muster(holder: GuildSign): void {
    const { world } = this.game;
    this.disband();
    for (const { entry, creature, x, y } of gates)
      this.gates.set(
        entry,
        world.add({ ...monster(creature, CITY, { x, y, reach: 0 }), mind: 'stay', staysDead: true }),
      );
    const others = TOWN_GUILDS.filter(({ id }) => id !== holder.id);
    for (let i = 0; i < FIGHTERS; i++) {
      const [x, y] = FIELDS[i % FIELDS.length];
      const isHolder = Math.floor(i / FIELDS.length) % 2 === 0;
      this.enlist(i, CITY, { x, y, reach: STRAYS }, isHolder ? holder : others[i % others.length]);
    }
    for (let i = 0; i < GUARDS; i++) this.enlist(i, PALACE, { ...THRONE, reach: 3 }, holder);
  }

  disband(): void {
    for (const thing of [...this.soldiers, ...this.gates.values()]) this.game.world.remove(thing);
    this.soldiers.clear();
    this.gates.clear();
  }

  has(thing: Thing): boolean {
    return this.soldiers.has(thing);
  }

  /** Whoever falls in the palace doesn't get up again. */
  bury(thing: Thing): void {
    if (thing.scene === PALACE && this.soldiers.delete(thing))
      this.game.world.after(2500, () => this.game.world.remove(thing));
  }

  /** The guilds whose people stand in the palace. */
  *guildsInPalace(): Iterable<number> {
    for (const { scene, hp, guildid = 0 } of this.soldiers) if (scene === PALACE && hp > 0) yield guildid;
  }

  private enlist(i: number, scene: number, home: Thing['home'], { id, name }: GuildSign): void {
    // Their names aren't those of the people in the town.
    const person = townsman(i + FIGHTERS, home);
    this.soldiers.add(
      this.game.world.add({
        ...person,
        ...{
          scene,
          home,
          guildid: id,
          faction: name,
          mind: 'soldier',
          isTemporary: true,
          mount: 0,
          hp: HP,
          level: 30 + (i % 40),
        },
        // So many would hide each other behind their finery.
        ...{ titleId: 0, dragonid: 0, cardid: 0, meritorious: 0, viplevel: 0, job_blend: 0, color: 0 },
      }),
    );
  }

  private fight(thing: Thing): void {
    const { world, combat } = this.game;
    const foe = this.isFoe(thing, thing.foe) ? thing.foe : this.findFoe(thing);
    thing.foe = foe;
    if (!foe) {
      const isHome = ZelMapUtil.getDistance(thing, thing.home) <= thing.home.reach;
      if (isHome || !world.stepTowards(thing, thing.home, 1)) thing.restsUntil = Date.now() + 900;
      return;
    }
    const target = world.find(foe);
    if (!target) return;
    const reach = thing.job === JobEnum.Warrior ? 2 : 4;
    const goal = ZelMapUtil.getDistance(thing, target) > reach ? target : this.findRoom(thing, target, reach);
    if (!goal || !world.stepTowards(thing, goal, 1)) combat.strike(thing, foe, DAMAGE);
  }

  /** A cell beside somebody in a crowd where his name hides nobody's health. */
  private findRoom({ id, scene, room, x, y }: Thing, target: Point, reach: number): Point | undefined {
    const { world } = this.game;
    const isCrowded = (at: Point) =>
      [...world.livingNear({ scene, room, ...at }, 1)].some((one) => one.id !== id);
    if (!isCrowded({ x, y })) return undefined;
    return DIRECTIONS.map((dir) => ZelMapUtil.getPos({ x, y }, dir, 1)).find(
      (at) => ZelMapUtil.getDistance(at, target) <= reach && world.isFree({ scene, ...at }) && !isCrowded(at),
    );
  }

  private isFoe(thing: Thing, id: number): boolean {
    const { world, combat } = this.game;
    if (!id || !world.isAlive(id) || !combat.isWithin(thing, id, SEES) || combat.buffs.has(id, HIDDEN))
      return false;
    const role = world.clientOf(id)?.role;
    const place = world.find(id);
    if (role) return role.guild?.id !== thing.guildid && place !== null && !world.isSafe(place);
    return world.things.get(id)?.guildid !== thing.guildid;
  }

  private findFoe(thing: Thing): number {
    let [nearest, best] = [SEES + 1, 0];
    const look = (id: number, place: { x: number; y: number }) => {
      const far = ZelMapUtil.getDistance(thing, place);
      if (far < nearest && this.isFoe(thing, id)) [nearest, best] = [far, id];
    };
    for (const other of this.soldiers)
      if (other.hp > 0 && other.guildid !== thing.guildid && other.scene === thing.scene)
        look(other.id, other);
    for (const role of this.game.players()) if (role.sceneid === thing.scene) look(role.id, role);
    return best;
  }
}
