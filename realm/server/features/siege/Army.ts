import { JobEnum } from '../../../../src/core/enums';
import { ZelMapUtil } from '../../../../src/grid/ZelMapUtil';
import { CITY, gates, PALACE } from '../../../content/features/siege';
import type { Point } from '../../../content/maps/plan';
import { HIDDEN } from '../../../content/tables/buffs';
import { monster, type Thing } from '../../base/things';
import type { Game } from '../../world/Game';
import { townsman } from '../../world/inhabitants';

/** The id and name of a guild. */
export interface GuildSign {
  id: number;
  name: string;
}

/** Guilds of computer players that fight for the city. */
export const TOWN_GUILDS: readonly GuildSign[] = [
  { id: 1, name: '雾岭盟' },
  { id: 3, name: '听雪楼' },
  { id: 5, name: '铁血堂' },
];

/** The places where soldiers fight, as x and y. They lie apart, so that no crowd hides the fighters' names. */
const FIELDS = [
  // Beside the gates.
  [65, 86],
  [61, 97],
  [43, 73],
  [57, 73],
  [39, 91],
  [47, 104],
  // Elsewhere in the city.
  [73, 79],
  [73, 100],
  [37, 82],
  [65, 66],
  [51, 65],
  [36, 103],
  [59, 106],
];
/** Number of soldiers in the city, eight on each field. Half of them belong to the guild that holds the city. */
const SOLDIERS = FIELDS.length * 8;
/** Number of soldiers in the palace. */
const GUARDS = 4;
const THRONE = { x: 25, y: 32 };
/** Soldiers attack enemies within this many cells. */
const SIGHT_CELLS = 6;
/** Soldiers without an enemy stay within this many cells of their place. */
const FIELD_CELLS = 3;
const SOLDIER_HP = 1500;
const SOLDIER_DAMAGE = 60;
/** Range of a warrior's attacks, in cells. */
const WARRIOR_RANGE = 2;
/** Range of the attacks of all other soldiers, in cells. */
const MAGIC_RANGE = 4;
/** Time for which a soldier without an enemy rests. */
const REST_MS = 900;
/** Time for which a dead guard stays visible. */
const CORPSE_MS = 2500;
const DIRECTIONS = [0, 1, 2, 3, 4, 5, 6, 7];

/** The computer players who fight in a siege, and the gates of the palace. */
export class Army {
  /** The gates of the palace, by their `entry`. */
  readonly gates = new Map<number, Thing>();
  private readonly soldiers = new Set<Thing>();

  constructor(private readonly game: Game) {
    game.world.fightInWar = (soldier) => this.act(soldier);
  }

  get isThere(): boolean {
    return this.soldiers.size > 0;
  }

  /** Puts the gates and all soldiers on the maps. `holder` is the guild that holds the city. */
  muster(holder: GuildSign): void {
    this.disband();
    this.addGates();
    const attackers = TOWN_GUILDS.filter(({ id }) => id !== holder.id);
    for (let i = 0; i < SOLDIERS; i++) {
      const [x, y] = FIELDS[i % FIELDS.length];
      const isHolder = Math.floor(i / FIELDS.length) % 2 === 0;
      const guild = isHolder ? holder : attackers[i % attackers.length];
      this.addSoldier(i, CITY, { x, y, reach: FIELD_CELLS }, guild);
    }
    for (let i = 0; i < GUARDS; i++) this.addSoldier(i, PALACE, { ...THRONE, reach: 3 }, holder);
  }

  private addGates(): void {
    for (const { entry, creature, x, y } of gates) {
      const gate = monster(creature, CITY, { x, y, reach: 0 });
      this.gates.set(entry, this.game.world.add({ ...gate, mind: 'stay', staysDead: true }));
    }
  }

  /** Removes the gates and all soldiers. */
  disband(): void {
    for (const thing of [...this.soldiers, ...this.gates.values()]) this.game.world.remove(thing);
    this.soldiers.clear();
    this.gates.clear();
  }

  isSoldier(thing: Thing): boolean {
    return this.soldiers.has(thing);
  }

  isGate(thing: Thing): boolean {
    return [...this.gates.values()].includes(thing);
  }

  /** A soldier has died. In the palace he doesn't come back, so that the guild can lose the city. */
  onSoldierDeath(soldier: Thing): void {
    if (soldier.scene !== PALACE) return;
    this.soldiers.delete(soldier);
    this.game.world.after(CORPSE_MS, () => this.game.world.remove(soldier));
  }

  /** The ids of the guilds that have a soldier in the palace. */
  *guildsInPalace(): Iterable<number> {
    for (const { scene, hp, guildid = 0 } of this.soldiers) {
      if (scene === PALACE && hp > 0) yield guildid;
    }
  }

  private addSoldier(i: number, scene: number, home: Thing['home'], { id, name }: GuildSign): void {
    // From this number on, the names differ from those of the computer players in the town.
    const person = townsman(i + SOLDIERS, home);
    const soldier = this.game.world.add({
      ...person,
      // Titles, mounts and effects would hide the fight.
      mount: 0,
      titleId: 0,
      dragonid: 0,
      cardid: 0,
      meritorious: 0,
      viplevel: 0,
      job_blend: 0,
      color: 0,
      scene,
      home,
      guildid: id,
      faction: name,
      mind: 'soldier',
      isTemporary: true,
      hp: SOLDIER_HP,
      level: 30 + (i % 40),
    });
    this.soldiers.add(soldier);
  }

  /** One step of a soldier: he attacks, walks to his enemy, or goes back to his place. */
  private act(soldier: Thing): void {
    const { world, combat } = this.game;
    soldier.foe = this.isFoe(soldier, soldier.foe) ? soldier.foe : this.findFoe(soldier);
    if (!soldier.foe) {
      this.goBack(soldier);
      return;
    }
    const foe = world.find(soldier.foe);
    if (!foe) return;
    const range = soldier.job === JobEnum.Warrior ? WARRIOR_RANGE : MAGIC_RANGE;
    const isInRange = ZelMapUtil.getDistance(soldier, foe) <= range;
    const goal = isInRange ? this.findRoom(soldier, foe, range) : foe;
    if (!goal || !world.stepTowards(soldier, goal, 1)) combat.strike(soldier, soldier.foe, SOLDIER_DAMAGE);
  }

  private goBack(soldier: Thing): void {
    const isAtHome = ZelMapUtil.getDistance(soldier, soldier.home) <= soldier.home.reach;
    if (isAtHome || !this.game.world.stepTowards(soldier, soldier.home, 1))
      soldier.restsUntil = Date.now() + REST_MS;
  }

  /**
   * For a soldier in a crowd: a neighbouring cell within range of the enemy where he stands alone, so that his name doesn't
   * hide others. `undefined` when he needn't or can't move.
   */
  private findRoom({ id, scene, room, x, y }: Thing, foe: Point, range: number): Point | undefined {
    const { world } = this.game;
    const isCrowded = (at: Point) =>
      [...world.livingNear({ scene, room, ...at }, 1)].some((one) => one.id !== id);
    if (!isCrowded({ x, y })) return undefined;
    return DIRECTIONS.map((dir) => ZelMapUtil.getPos({ x, y }, dir, 1)).find(
      (at) => ZelMapUtil.getDistance(at, foe) <= range && world.isFree({ scene, ...at }) && !isCrowded(at),
    );
  }

  /** Whether a soldier may attack a player or another soldier: a visible enemy who is near and not in a safe area. */
  private isFoe(soldier: Thing, id: number): boolean {
    const { world, combat } = this.game;
    if (!id || !world.isAlive(id) || !combat.isWithin(soldier, id, SIGHT_CELLS)) return false;
    if (combat.buffs.has(id, HIDDEN)) return false;
    const role = world.clientOf(id)?.role;
    if (!role) return world.things.get(id)?.guildid !== soldier.guildid;
    const place = world.find(id);
    return role.guild?.id !== soldier.guildid && place !== null && !world.isSafe(place);
  }

  /** The id of the nearest enemy; 0 for none. */
  private findFoe(soldier: Thing): number {
    let nearest = SIGHT_CELLS + 1;
    let foe = 0;
    const compare = (id: number, place: Point) => {
      const distance = ZelMapUtil.getDistance(soldier, place);
      if (distance >= nearest || !this.isFoe(soldier, id)) return;
      nearest = distance;
      foe = id;
    };
    for (const other of this.soldiers) {
      if (other.hp > 0 && other.guildid !== soldier.guildid && other.scene === soldier.scene)
        compare(other.id, other);
    }
    for (const role of this.game.players()) {
      if (role.sceneid === soldier.scene) compare(role.id, role);
    }
    return foe;
  }
}
