import { EventEmitter } from 'node:events';
import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { DROP } from '../../../src/world/appearFields';
import { Cell, mapPlans, type Point } from '../../content/maps/plan';
import { arrivals, scenes, TOWN } from '../../content/tables/world';
import { type Drop, writeAppearance } from '../base/appear';
import { give, Reason } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Appearance, Role } from '../base/records';
import { figureOf, healthOf, looksOf, maxHpOf, maxMpOf } from '../base/roles';
import { runSafely } from '../base/runSafely';
import { Kind, type NewThing, type Place, STEP_MS, type Thing } from '../base/things';
import { computerPlayerAsRole } from './computerPlayers';
import type { GameEvents } from './GameEvents';
import { Ground } from './Ground';
import { populate } from './inhabitants';
import { minds } from './minds';

/** The client is told of objects that are at most this many cells away from the player. */
const VIEW = { x: 15, y: 18 };
/**
 * The time of one step has this many ticks. A third of the monsters moves in each, so that the messages are spread
 * evenly.
 */
const PHASES = 3;
/** Time after which a drop disappears. */
const DROP_LIES_MS = 120_000;
/** Players of low levels, and those with the pick-up privilege, pick up all drops in their view. */
const PICK_REACH = Math.max(VIEW.x, VIEW.y);
/** Time for which only the owner may pick up a drop. */
const OWNED_SECONDS = 20;

// Kinds of movement, as the client knows them.
const WALK = 1;
const RUN = 2;
export const TELEPORT = 3;

/** A teleport scroll compares this many places, and takes the least dangerous one. */
const PLACES_TRIED = 12;
/** Monsters within this many cells make a place dangerous. */
const DANGER_CELLS = 9;
/** Greatest distance of such a place, in cells. */
const SCROLL_CELLS = 12;
/** Answer to a change of the map: the player can't go there. */
const CANNOT_GO = 4;

/** A player, monster or other object, and its place. */
interface Standing extends Place {
  id: number;
  kind: Kind;
  ownerId?: number;
}

/**
 * The maps and all objects on them. It moves monsters and computer players, and tells each client what appears, moves and
 * disappears in its view.
 */
export class World {
  /** Everything on the maps except players and drops, by id. */
  readonly things = new Map<number, Thing>();
  readonly drops = new Map<number, Drop>();
  /** For maps that aren't open to everybody: whether a player may enter now. */
  readonly entryRules = new Map<number, (client: Client) => boolean>();
  /** For maps whose dead players don't revive in the town: the map at whose entrance they revive. */
  readonly refuges = new Map<number, number>();

  // Replaced by the features that know about fights and teams.

  /** Lets a monster or computer player fight its `foe`. Returns false when it can't. */
  fightFoe: (thing: Thing) => boolean = () => false;
  /** Lets a computer player hunt monsters. Returns false when none are near. */
  huntMonsters: (thing: Thing) => boolean = () => false;
  /** Moves a soldier of the siege. */
  fightInWar: (thing: Thing) => void = () => {};
  /** Sets the `foe` of a wild monster when a victim is near. */
  seekFoe: (thing: Thing) => void = () => {};
  /** Whether a buff keeps a monster or computer player from acting. */
  isHeld: (id: number) => boolean = () => false;
  /** Id of the team of a player or computer player; 0 for none. */
  teamOf: (id: number) => number = () => 0;

  readonly events = new EventEmitter<GameEvents>().setMaxListeners(0);
  private readonly grounds = new Map<number, Ground>();
  private readonly timer: ReturnType<typeof setInterval>;
  /** Functions that run at a later tick. */
  private readonly tasks: { at: number; run: () => void }[] = [];
  private ticks = 0;
  private nextId = 500_000;

  constructor(private readonly clients: ReadonlySet<Client>) {
    const plans = new Map(mapPlans().map((plan) => [plan.id, plan]));
    for (const { entry, screenId } of scenes) {
      const plan = plans.get(screenId);
      if (plan) this.grounds.set(entry, new Ground(plan));
    }
    // The spear of the town's guard stands on this cell.
    this.grounds.get(TOWN)?.setBlocked({ x: 79, y: 101 }, true);
    populate((one) => this.add(one));
    this.timer = setInterval(() => this.tick(), STEP_MS / PHASES);
  }

  stop(): void {
    clearInterval(this.timer);
  }

  /** Calls a function once, after some milliseconds. */
  after(ms: number, run: () => void): void {
    this.tasks.push({ at: Date.now() + ms, run });
  }

  groundOf(scene: number): Ground | undefined {
    return this.grounds.get(scene);
  }

  isFree({ scene, x, y }: Place): boolean {
    return this.grounds.get(scene)?.isFree({ x, y }) ?? false;
  }

  isSafe({ scene, x, y }: Place): boolean {
    return this.grounds.get(scene)?.cellAt({ x, y }) === Cell.Safe;
  }

  /** A random free cell near a place. */
  freePlace(scene: number, { x, y, reach }: Thing['home']): Point {
    return this.grounds.get(scene)?.freeCellNear({ x, y }, reach) ?? { x, y };
  }

  /** Puts a monster, computer player or other object on a free cell near its home. */
  add(one: NewThing): Thing {
    const id = this.nextId++;
    const thing: Thing = {
      id,
      dir: id % 5,
      level: 1,
      hp: 1,
      maxhp: one.hp ?? 1,
      creature: null,
      mind: 'stay',
      restsUntil: Date.now() + Math.random() * 6000,
      foe: 0,
      goal: null,
      ...this.freePlace(one.scene, one.home),
      ...one,
    };
    this.things.set(id, thing);
    return thing;
  }

  remove(thing: Thing): void {
    this.hide(thing);
    this.things.delete(thing.id);
  }

  /** The place of a player or of anything else on a map; `null` when nobody has this id. */
  find(id: number): (Place & { id: number }) | null {
    const role = this.clientOf(id)?.role;
    if (!role) return this.things.get(id) ?? null;
    return { id, scene: role.sceneid, room: this.clientOf(id)?.room, x: role.x, y: role.y };
  }

  isAlive(id: number): boolean {
    return (this.clientOf(id)?.role ?? this.things.get(id) ?? { hp: 0 }).hp > 0;
  }

  /** All players, monsters and other objects that are alive and at most `cells` cells away. */
  *livingNear({ scene, x, y, room = 0 }: Place, cells: number): Iterable<Standing> {
    const isNear = (one: Point) => ZelMapUtil.getDistance(one, { x, y }) <= cells;
    for (const thing of this.things.values()) {
      if (thing.hp > 0 && thing.scene === scene && (thing.room ?? 0) === room && isNear(thing)) yield thing;
    }
    for (const { role, room: own } of this.clients) {
      if (role && role.hp > 0 && role.sceneid === scene && own === room && isNear(role))
        yield { id: role.id, kind: Kind.Player, scene, room, x: role.x, y: role.y };
    }
  }

  clientOf(id: number): Client | undefined {
    for (const client of this.clients) {
      if (client.role?.id === id) return client;
    }
    return undefined;
  }

  /** Moves a player by the step that his client has asked for. If it isn't possible, his client puts him back. */
  step(client: Client, x: number, y: number, type: number): void {
    const { role } = client;
    if (!role) return;
    const isTooFar = ZelMapUtil.getDistance(role, { x, y }) > 2;
    if (role.hp <= 0 || isTooFar || !this.isFree({ scene: role.sceneid, x, y })) {
      client.send(Commands.C1504, (bytes) => bytes.writeUint16(role.x).writeUint16(role.y));
      return;
    }
    role.x = x;
    role.y = y;
    this.tellMove(role.id, x, y, type);
    this.updateView(client);
  }

  /** The map and cell where players who died on a map revive for free. */
  refugeOf(mapOfDeath: number): Pick<Role, 'sceneid' | 'x' | 'y'> {
    const sceneid = this.refuges.get(mapOfDeath) ?? TOWN;
    return { sceneid, ...arrivals[sceneid] };
  }

  /** Gives a player his full health. A dead player stands up. */
  restoreHealth(role: Role): void {
    role.hp = maxHpOf(role);
    this.tellProperties(role.id, { state: 0, hp: role.hp });
    this.tellLife(role.id, role.hp, role.hp);
  }

  /** Moves a player to any map. A dead player revives. `room` is the number of a dungeon's copy. */
  transfer(client: Client, scene: number, x: number, y: number, room = 0): void {
    const { role } = client;
    if (!role) return;
    if (!this.isFree({ scene, x, y })) {
      client.send(Commands.C1505, (bytes) => bytes.writeByte(CANNOT_GO));
      return;
    }
    if (role.hp <= 0) this.restoreHealth(role);
    this.leave(client);
    client.room = room;
    role.sceneid = scene;
    role.x = x;
    role.y = y;
    client.send(Commands.C1505, (bytes) =>
      bytes.writeByte(0).writeUint16(scene).writeUint16(x).writeUint16(y),
    );
  }

  /** Moves a player to a random place near him, away from dangerous monsters. */
  teleportNearby(client: Client): void {
    const { role } = client;
    if (!role) return;
    const { sceneid: scene, x, y } = role;
    const places = Array.from({ length: PLACES_TRIED }, () => {
      const at = this.freePlace(scene, { x, y, reach: SCROLL_CELLS });
      return { at, danger: this.dangerAt({ scene, room: client.room, ...at }) };
    });
    const [safest] = places.sort((one, other) => one.danger - other.danger);
    Object.assign(role, safest.at);
    this.tellMove(role.id, role.x, role.y, TELEPORT);
    this.updateView(client);
  }

  /** The sum of the attacks of all monsters near a place. */
  private dangerAt(place: Place): number {
    let danger = 0;
    for (const { id } of this.livingNear(place, DANGER_CELLS))
      danger += this.things.get(id)?.creature?.attack ?? 0;
    return danger;
  }

  /** The client has loaded its map: tells it everything in the player's view. */
  enter(client: Client): void {
    client.seen.clear();
    client.isReady = true;
    this.updateView(client);
    this.events.emit('enterMap', client);
  }

  /** Takes a player off his map. */
  leave(client: Client): void {
    const { role } = client;
    if (!role) return;
    for (const other of this.clients) {
      if (other.seen.delete(role.id)) this.sendGone(other, role.id, Kind.Player);
    }
    client.isReady = false;
    client.seen.clear();
  }

  /** Sends a message about a player or object to everybody who sees it, and to the player himself. */
  tellViewers(id: number, command: Commands, write: (bytes: GameByteArray) => void): void {
    for (const client of this.clients) {
      if (client.seen.has(id) || client.role?.id === id) client.send(command, write);
    }
  }

  tellMove(id: number, x: number, y: number, type: number): void {
    this.tellViewers(id, Commands.C1503, (bytes) =>
      bytes.writeUint32(id).writeUint16(x).writeUint16(y).writeByte(type).writeByte(0),
    );
  }

  /** Tells the health. `kind` is 1 after healing, which the client shows as a number. */
  tellLife(id: number, hp: number, maxhp: number, kind = 0): void {
    const mp = maxMpOf(this.clientOf(id)?.role ?? this.things.get(id) ?? { level: 0 });
    this.tellViewers(id, Commands.C1612, (bytes) => {
      bytes.writeUint32(id).writeUint32(hp).writeUint32(mp).writeUint32(maxhp).writeUint32(mp);
      bytes.writeUint32(0).writeUint32(0).writeUint32(kind);
    });
  }

  /** Tells some changed fields of a player or object. */
  tellProperties(id: number, changes: object): void {
    const text = JSON.stringify({ id, ...changes });
    this.tellViewers(id, Commands.C1509, (bytes) => bytes.writeUTFString(text));
  }

  /** Tells everybody how a player looks now, with his level, health and mana. */
  tellLooks({ role }: Client): void {
    if (!role) return;
    role.hp = healthOf(role);
    const { id, hp, level } = role;
    const maxhp = maxHpOf(role);
    const mp = maxMpOf(role);
    this.tellProperties(id, { ...looksOf(role), maxhp, hp, maxmp: mp, mp, level });
    // The bars of an open window follow only this message.
    this.tellLife(id, hp, maxhp);
  }

  /** Tells which cells of the player's map are blocked or open again. */
  tellBlocks(client: Client): void {
    const ground = this.grounds.get(client.role?.sceneid ?? 0);
    if (!ground) return;
    client.send(Commands.C1533, (bytes) => {
      bytes.writeUint16(ground.barriers.length);
      for (const { x, y, isClosed } of ground.barriers) {
        bytes
          .writeUint32(ground.mapId)
          .writeUint16(x)
          .writeUint16(y)
          .writeUint8(isClosed ? 1 : 0);
      }
    });
  }

  /** A role made for a computer player; `undefined` when nobody has this id. */
  computerPlayerAsRole(id: number): Role | undefined {
    const thing = this.things.get(id);
    return thing?.kind === Kind.Player ? computerPlayerAsRole(thing) : undefined;
  }

  /**
   * Drops an item near a place. `owner` is the player who may pick it up first, 0 for everybody; `monster` is the name of
   * the monster that has dropped it.
   */
  drop(from: Place, itemId: number, num: number, owner = 0, monster?: string): void {
    const id = this.nextId++;
    this.drops.set(id, {
      id,
      itemId,
      num,
      scene: from.scene,
      room: from.room,
      ...this.freePlace(from.scene, { x: from.x, y: from.y, reach: 1.4 }),
      tx: from.x,
      ty: from.y,
      belong: owner,
      groupId: this.teamOf(owner),
      belongTime: owner ? unixTime() + OWNED_SECONDS : 0,
      monster,
    });
    const client = this.clientOf(owner);
    if (client) this.events.emit('drop', client, itemId);
    this.after(DROP_LIES_MS, () => this.removeDrop(id));
  }

  /** Drops an item that belongs to a player beside him. */
  dropFor({ role, room }: Client, itemId: number, num = 1, monster?: string): void {
    if (role) this.drop({ scene: role.sceneid, room, x: role.x, y: role.y }, itemId, num, role.id, monster);
  }

  /** Gives a player a drop if he may take it and has room for it, and answers his request. */
  pickUp(client: Client, id: number): void {
    const drop = this.drops.get(id);
    const { role } = client;
    const isPicked = drop && role ? this.mayPick(role, drop) && this.giveDrop(client, role, drop) : false;
    client.send(Commands.C1508, (bytes) => bytes.writeByte(isPicked ? 0 : 1).writeUint32(id));
    if (isPicked) this.removeDrop(id);
  }

  private mayPick(role: Role, drop: Drop): boolean {
    if (drop.scene !== role.sceneid || ZelMapUtil.getDistance(drop, role) > PICK_REACH) return false;
    const isFree = drop.belong === 0 || unixTime() >= drop.belongTime;
    const isOfTeam = drop.groupId > 0 && drop.groupId === this.teamOf(role.id);
    return isFree || drop.belong === role.id || isOfTeam;
  }

  /** Returns false when the bag is full. Items of monsters remember where they come from. */
  private giveDrop(client: Client, role: Role, drop: Drop): boolean {
    const { monster, scene: map, itemId, num } = drop;
    const origin = monster ? { time: unixTime(), map, monster, owner: role.name } : undefined;
    return give(client, itemId, num, Reason.Picked, origin);
  }

  private removeDrop(id: number): void {
    this.drops.delete(id);
    for (const client of this.clients) {
      if (client.seen.delete(id)) client.send(Commands.C1507, (bytes) => bytes.writeUint32(id));
    }
  }

  /** Removes an object from the view of all players. It stays in `things`. */
  hide(thing: Thing): void {
    for (const client of this.clients) {
      if (client.seen.delete(thing.id)) this.sendGone(client, thing.id, thing.kind);
    }
  }

  /** Moves an object beside a place at once, also to another map. */
  place(thing: Thing, { scene, room, x, y }: Place): void {
    if (scene !== thing.scene || room !== thing.room) this.hide(thing);
    Object.assign(thing, { scene, room, ...this.freePlace(scene, { x, y, reach: 2 }) });
    this.tellMove(thing.id, thing.x, thing.y, TELEPORT);
  }

  /** Moves an object one step ahead. If the cell is blocked, it steps into the nearest free direction. */
  stepAhead(thing: Thing): void {
    for (const turn of [0, 1, 7, 2, 6, 3, 5, 4]) {
      const dir = (thing.dir + turn) % 8;
      const { x, y } = ZelMapUtil.getPos(thing, dir, 1);
      if (!this.isFree({ scene: thing.scene, x, y })) continue;
      this.moveTo(thing, { x, y }, WALK);
      return;
    }
  }

  /**
   * Moves an object one step closer to a goal, around walls and players. With `cells` = 2 it runs two cells where the way
   * is straight. Returns false at the goal, and when there is no way.
   */
  stepTowards(thing: Thing, goal: Point, cells: number): boolean {
    const ground = this.grounds.get(thing.scene);
    const isTaken = (at: Point) => this.isTaken(thing.scene, at);
    const first = ground?.nextStep(thing, goal, isTaken);
    if (!first) return false;
    const second = cells > 1 ? ground?.nextStep(first, goal, isTaken) : null;
    const isStraight =
      second && second.x - first.x === first.x - thing.x && second.y - first.y === first.y - thing.y;
    this.moveTo(thing, isStraight ? second : first, isStraight ? RUN : WALK);
    return true;
  }

  private moveTo(thing: Thing, { x, y }: Point, type: number): void {
    thing.dir = ZelMapUtil.getDirByXY(0, 0, Math.sign(x - thing.x), Math.sign(y - thing.y));
    thing.x = x;
    thing.y = y;
    this.tellMove(thing.id, x, y, type);
  }

  /** Whether a computer player stands on a cell. */
  private isTaken(scene: number, { x, y }: Point): boolean {
    for (const thing of this.things.values()) {
      if (thing.x === x && thing.y === y && thing.scene === scene && thing.kind === Kind.Player) return true;
    }
    return false;
  }

  private tick(): void {
    this.runTasks();
    this.moveThings();
    for (const client of this.clients) {
      if (client.isReady) runSafely('view', () => this.updateView(client));
    }
  }

  private runTasks(): void {
    const now = Date.now();
    for (const task of this.tasks.filter(({ at }) => at <= now)) {
      this.tasks.splice(this.tasks.indexOf(task), 1);
      runSafely('task', task.run);
    }
  }

  /** Lets a third of all objects act, on maps where players are. Followers move everywhere. */
  private moveThings(): void {
    // Each object acts at the tick that is nearest to the end of its rest, not at the first one after it.
    const restedBy = Date.now() + STEP_MS / 2;
    const watched = new Set([...this.clients].map(({ role }) => role?.sceneid));
    const phase = this.ticks++ % PHASES;
    for (const thing of this.things.values()) {
      if (thing.id % PHASES !== phase || thing.hp <= 0 || restedBy < thing.restsUntil) continue;
      if (watched.has(thing.scene) || thing.mind === 'follow') runSafely(thing.name, () => this.move(thing));
    }
  }

  private move(thing: Thing): void {
    if (!this.isHeld(thing.id)) minds[thing.mind](this, thing);
  }

  /** Tells a client what has come into its view and what has left it. */
  private updateView(client: Client): void {
    const { role, room: ownRoom } = client;
    if (!role) return;
    const isInView = ({ scene, room = 0, x, y }: Place) =>
      scene === role.sceneid &&
      room === ownRoom &&
      Math.abs(x - role.x) <= VIEW.x &&
      Math.abs(y - role.y) <= VIEW.y;
    for (const thing of this.things.values()) {
      // Dead monsters stay visible until `hide` or `remove` takes them away.
      if (thing.hp <= 0) continue;
      const change = markSeen(client, thing.id, isInView(thing));
      if (change === 'left') this.sendGone(client, thing.id, thing.kind);
      if (change === 'came') this.sendAppearance(client, thing);
    }
    for (const drop of this.drops.values()) {
      const change = markSeen(client, drop.id, isInView(drop));
      if (change === 'left') client.send(Commands.C1507, (bytes) => bytes.writeUint32(drop.id));
      if (change === 'came') client.send(Commands.C1506, (bytes) => writeFields(bytes, DROP, drop));
    }
    for (const { role: player, room } of this.clients) {
      if (!player || player.id === role.id) continue;
      const place = { scene: player.sceneid, room, x: player.x, y: player.y };
      const change = markSeen(client, player.id, isInView(place));
      if (change === 'left') this.sendGone(client, player.id, Kind.Player);
      if (change === 'came') this.sendAppearance(client, figureOf(player));
    }
  }

  private sendAppearance(client: Client, one: Appearance): void {
    const groupid = this.teamOf(one.id);
    client.send(Commands.C1501, (bytes) => writeAppearance(bytes, { ...one, groupid }));
    this.events.emit('appear', client, one.id);
  }

  private sendGone(client: Client, id: number, kind: Kind): void {
    client.send(Commands.C1502, (bytes) => bytes.writeUint32(id).writeUint8(kind));
  }
}

/** Records whether a client sees an object. Returns what has changed; `undefined` for nothing. */
function markSeen({ seen }: Client, id: number, isInView: boolean): 'came' | 'left' | undefined {
  if (isInView === seen.has(id)) return undefined;
  if (isInView) seen.add(id);
  else seen.delete(id);
  return isInView ? 'came' : 'left';
}
