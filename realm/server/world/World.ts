import { EventEmitter } from 'node:events';
import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { DROP } from '../../../src/world/appearFields';
import { Cell, mapPlans, type Point } from '../../content/maps/plan';
import { scenes, TOWN } from '../../content/tables/world';
import { type Drop, writeAppearance } from '../base/appear';
import { give, Reason } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Appearance, Role } from '../base/records';
import { figureOf, healthOf, looksOf, maxHpOf, maxMpOf } from '../base/roles';
import { Kind, type NewThing, type Place, STEP_MS, type Thing } from '../base/things';
import { computerPlayerAsRole } from './computerPlayers';
import type { GameEvents } from './GameEvents';
import { Ground } from './Ground';
import { populate } from './inhabitants';
import { minds } from './minds';

/** Cells around a player within which things are told to the client. */
const VIEW = { x: 15, y: 18 };
/** Everybody takes one step in this many ticks, but not all in the same. */
const PHASES = 3;
const DROP_LIES_MS = 120_000;
/** Drops come to new players from afar, and to those with the privilege. */
const PICK_REACH = Math.max(VIEW.x, VIEW.y);
/** So long a drop is only its owner's. */
const OWNED_SECONDS = 20;
const WALK = 1;
const RUN = 2;
/** A scroll looks at so many places, and so far around each. */
const [PLACES_TRIED, SIGHT] = [12, 9];
export const TELEPORT = 3;

/** Where somebody stands, whoever moves it. */
interface Standing extends Place {
  id: number;
  kind: Kind;
  ownerId?: number;
}

/** The maps, everything on them that moves by itself, and who sees what. */
export class World {
  readonly things = new Map<number, Thing>();
  readonly drops = new Map<number, Drop>();
  /** Scenes to which not everybody can go always: whether this player may now. */
  readonly entryRules = new Map<number, (client: Client) => boolean>();
  /** What a monster with a foe does instead of wandering. */
  fightFoe: (thing: Thing) => boolean = () => false;
  /** What players of the realm's own do where monsters are; false when there are none. */
  huntMonsters: (thing: Thing) => boolean = () => false;
  /** What those do who fight in a war of the realm. */
  fightInWar: (thing: Thing) => void = () => {};
  /** Looks for somebody to fight. */
  seekFoe: (thing: Thing) => void = () => {};
  /** Whether something lies on somebody that keeps him from acting: then he only waits. */
  isHeld: (id: number) => boolean = () => false;
  /** The team that somebody is in; 0 for none. */
  teamOf: (id: number) => number = () => 0;
  readonly events = new EventEmitter<GameEvents>().setMaxListeners(0);
  private readonly grounds = new Map<number, Ground>();
  private readonly timer: ReturnType<typeof setInterval>;
  private readonly later: { at: number; run: () => void }[] = [];
  private ticks = 0;
  private nextId = 500_000;

  constructor(private readonly clients: ReadonlySet<Client>) {
    const plans = new Map(mapPlans().map((plan) => [plan.id, plan]));
    for (const { entry, screenId } of scenes) {
      const plan = plans.get(screenId);
      if (plan) this.grounds.set(entry, new Ground(plan));
    }
    // The guard's spear bars the cell beside him.
    this.grounds.get(TOWN)?.setBlocked({ x: 79, y: 101 }, true);
    populate((one) => this.add(one));
    this.timer = setInterval(() => this.tick(), STEP_MS / PHASES);
  }

  stop(): void {
    clearInterval(this.timer);
  }

  /** Runs something at a later tick. */
  after(ms: number, run: () => void): void {
    this.later.push({ at: Date.now() + ms, run });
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

  freePlace(scene: number, { x, y, reach }: Thing['home']): Point {
    return this.grounds.get(scene)?.freeCellNear({ x, y }, reach) ?? { x, y };
  }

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

  /** A player or something else, by its id. */
  find(id: number): (Place & { id: number }) | null {
    const role = this.clientOf(id)?.role;
    if (!role) return this.things.get(id) ?? null;
    return { id, scene: role.sceneid, room: this.clientOf(id)?.room, x: role.x, y: role.y };
  }

  isAlive(id: number): boolean {
    return (this.clientOf(id)?.role ?? this.things.get(id) ?? { hp: 0 }).hp > 0;
  }

  /** The living within some cells: players, and what the realm moves. */
  *livingNear({ scene, x, y, room = 0 }: Place, cells: number): Iterable<Standing> {
    const isNear = (one: Point) => ZelMapUtil.getDistance(one, { x, y }) <= cells;
    for (const thing of this.things.values())
      if (thing.hp > 0 && thing.scene === scene && (thing.room ?? 0) === room && isNear(thing)) yield thing;
    for (const { role, room: own } of this.clients)
      if (role && role.hp > 0 && role.sceneid === scene && own === room && isNear(role))
        yield { id: role.id, kind: Kind.Player, scene, room, x: role.x, y: role.y };
  }

  clientOf(id: number): Client | undefined {
    for (const client of this.clients) if (client.role?.id === id) return client;
    return undefined;
  }

  /** A player's step: echoed when it can be made, else the player is put back. */
  step(client: Client, x: number, y: number, type: number): void {
    const { role } = client;
    if (!role) return;
    if (
      role.hp <= 0 ||
      ZelMapUtil.getDistance(role, { x, y }) > 2 ||
      !this.isFree({ scene: role.sceneid, x, y })
    ) {
      client.send(Commands.C1504, (bytes) => bytes.writeUint16(role.x).writeUint16(role.y));
      return;
    }
    Object.assign(role, { x, y });
    this.tellMove(role.id, x, y, type);
    this.updateView(client);
  }

  /** All strength comes back, and who lay dead stands up. */
  restoreHealth(role: Role): void {
    role.hp = maxHpOf(role);
    this.tellProperties(role.id, { state: 0, hp: role.hp });
    this.tellLife(role.id, role.hp, role.hp);
  }

  /** Brings a player to another place; nobody arrives there dead. */
  transfer(client: Client, scene: number, x: number, y: number, room = 0): void {
    const { role } = client;
    if (!role) return;
    if (!this.isFree({ scene, x, y })) {
      client.send(Commands.C1505, (bytes) => bytes.writeByte(4));
      return;
    }
    if (role.hp <= 0) this.restoreHealth(role);
    this.leave(client);
    client.room = room;
    Object.assign(role, { sceneid: scene, x, y });
    client.send(Commands.C1505, (bytes) =>
      bytes.writeByte(0).writeUint16(scene).writeUint16(x).writeUint16(y),
    );
  }

  /** Puts a player somewhere near on the same map, where the least lies in wait. */
  teleportNearby(client: Client): void {
    const { role } = client;
    if (!role) return;
    const { sceneid: scene, x, y } = role;
    const places = Array.from({ length: PLACES_TRIED }, () => {
      const at = this.freePlace(scene, { x, y, reach: 12 });
      const danger = [...this.livingNear({ scene, room: client.room, ...at }, SIGHT)].reduce(
        (sum, { id }) => sum + (this.things.get(id)?.creature?.attack ?? 0),
        0,
      );
      return { at, danger };
    });
    Object.assign(role, places.sort((one, other) => one.danger - other.danger)[0].at);
    this.tellMove(role.id, role.x, role.y, TELEPORT);
    this.updateView(client);
  }

  /** The client is ready for what is around it. */
  enter(client: Client): void {
    client.seen.clear();
    client.isReady = true;
    this.updateView(client);
    this.events.emit('enterMap', client);
  }

  /** A player is gone from where he was. */
  leave(client: Client): void {
    const { role } = client;
    if (!role) return;
    for (const other of this.clients)
      if (other.seen.delete(role.id)) this.sendGone(other, role.id, Kind.Player);
    client.isReady = false;
    client.seen.clear();
  }

  /** Tells everybody who sees something, and the one it is. */
  tellViewers(id: number, command: Commands, write: (bytes: GameByteArray) => void): void {
    for (const client of this.clients)
      if (client.seen.has(id) || client.role?.id === id) client.send(command, write);
  }

  tellMove(id: number, x: number, y: number, type: number): void {
    this.tellViewers(id, Commands.C1503, (bytes) =>
      bytes.writeUint32(id).writeUint16(x).writeUint16(y).writeByte(type).writeByte(0),
    );
  }

  /** Hit points; the kind says how healing is shown. */
  tellLife(id: number, hp: number, maxhp: number, kind = 0): void {
    const mp = maxMpOf(this.clientOf(id)?.role ?? this.things.get(id) ?? { level: 0 });
    this.tellViewers(id, Commands.C1612, (bytes) => {
      bytes.writeUint32(id).writeUint32(hp).writeUint32(mp).writeUint32(maxhp).writeUint32(mp);
      bytes.writeUint32(0).writeUint32(0).writeUint32(kind);
    });
  }

  /** Tells what changed of somebody's record. */
  tellProperties(id: number, changes: object): void {
    const text = JSON.stringify({ id, ...changes });
    this.tellViewers(id, Commands.C1509, (bytes) => bytes.writeUTFString(text));
  }

  tellLooks({ role }: Client): void {
    if (!role) return;
    role.hp = healthOf(role);
    const { id, hp, level } = role;
    this.tellProperties(id, { ...looksOf(role), maxhp: maxHpOf(role), hp, level });
  }

  /** Cells of the player's map that are blocked for a while. */
  tellBlocks(client: Client): void {
    const ground = this.grounds.get(client.role?.sceneid ?? 0);
    if (!ground) return;
    client.send(Commands.C1533, (bytes) => {
      bytes.writeUint16(ground.barriers.length);
      for (const { x, y, isClosed } of ground.barriers)
        bytes
          .writeUint32(ground.mapId)
          .writeUint16(x)
          .writeUint16(y)
          .writeUint8(isClosed ? 1 : 0);
    });
  }

  /** A player that the realm plays, as a role. */
  computerPlayerAsRole(id: number): Role | undefined {
    const thing = this.things.get(id);
    return thing?.kind === Kind.Player ? computerPlayerAsRole(thing) : undefined;
  }

  /** Lays an item down; it flies there from the given place. */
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

  /** Lays something before a player that is his. */
  dropFor({ role, room }: Client, itemId: number, num = 1, monster?: string): void {
    if (role) this.drop({ scene: role.sceneid, room, x: role.x, y: role.y }, itemId, num, role.id, monster);
  }

  pickUp(client: Client, id: number): void {
    const drop = this.drops.get(id);
    const { role } = client;
    const isOurs = drop && role && drop.groupId > 0 && drop.groupId === this.teamOf(role.id);
    const mayTake =
      drop !== undefined &&
      drop.scene === role?.sceneid &&
      ZelMapUtil.getDistance(drop, role) <= PICK_REACH &&
      ([0, role.id].includes(drop.belong) || isOurs || unixTime() >= drop.belongTime);
    const origin = drop?.monster
      ? { time: unixTime(), map: drop.scene, monster: drop.monster, owner: role?.name ?? '' }
      : undefined;
    const isTaken = mayTake && give(client, drop.itemId, drop.num, Reason.Picked, origin);
    client.send(Commands.C1508, (bytes) => bytes.writeByte(isTaken ? 0 : 1).writeUint32(id));
    if (isTaken) this.removeDrop(id);
  }

  private removeDrop(id: number): void {
    this.drops.delete(id);
    for (const client of this.clients)
      if (client.seen.delete(id)) client.send(Commands.C1507, (bytes) => bytes.writeUint32(id));
  }

  /** Takes something off the map for those who see it. */
  hide(thing: Thing): void {
    for (const client of this.clients)
      if (client.seen.delete(thing.id)) this.sendGone(client, thing.id, thing.kind);
  }

  /** Puts something beside a place at once, on whatever map. */
  place(thing: Thing, { scene, room, x, y }: Place): void {
    if (scene !== thing.scene || room !== thing.room) this.hide(thing);
    Object.assign(thing, { scene, room, ...this.freePlace(scene, { x, y, reach: 2 }) });
    this.tellMove(thing.id, thing.x, thing.y, TELEPORT);
  }

  /** A step ahead, or beside what is in the way. */
  stepAhead(thing: Thing): void {
    for (const turn of [0, 1, 7, 2, 6, 3, 5, 4]) {
      const dir = (thing.dir + turn) % 8;
      const { x, y } = ZelMapUtil.getPos(thing, dir, 1);
      if (!this.isFree({ scene: thing.scene, x, y })) continue;
      this.moveTo(thing, { x, y }, WALK);
      return;
    }
  }

  /** Follows a way round walls and others; riders take two cells at once where it is straight. */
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
    Object.assign(thing, { x, y });
    this.tellMove(thing.id, x, y, type);
  }

  private isTaken(scene: number, { x, y }: Point): boolean {
    for (const thing of this.things.values())
      if (thing.x === x && thing.y === y && thing.scene === scene && thing.kind === Kind.Player) return true;
    return false;
  }

  private tick(): void {
    const now = Date.now();
    // Each thing acts at the tick that is nearest to the end of its rest, not at the first one after it.
    const restedBy = now + STEP_MS / 2;
    for (const task of this.later.filter(({ at }) => at <= now)) {
      this.later.splice(this.later.indexOf(task), 1);
      task.run();
    }
    // Nothing moves where nobody can see it.
    const watched = new Set([...this.clients].map(({ role }) => role?.sceneid));
    const phase = this.ticks++ % PHASES;
    for (const thing of this.things.values()) {
      if (thing.id % PHASES !== phase || thing.hp <= 0 || restedBy < thing.restsUntil) continue;
      if (this.isHeld(thing.id)) continue;
      if (watched.has(thing.scene) || thing.mind === 'follow') minds[thing.mind](this, thing);
    }
    for (const client of this.clients) if (client.isReady) this.updateView(client);
  }

  /** Tells a client what came into its view and what left it. */
  private updateView(client: Client): void {
    const { role, seen, room: ownRoom } = client;
    if (!role) return;
    const near = ({ scene, room = 0, x, y }: Place) =>
      scene === role.sceneid &&
      room === ownRoom &&
      Math.abs(x - role.x) <= VIEW.x &&
      Math.abs(y - role.y) <= VIEW.y;
    /** True when it has just come into view. */
    const check = (id: number, isNear: boolean, gone: () => void) => {
      if (!isNear && seen.delete(id)) gone();
      if (!isNear || seen.has(id)) return false;
      seen.add(id);
      return true;
    };
    const show = (one: Appearance) => {
      client.send(Commands.C1501, (bytes) =>
        writeAppearance(bytes, { ...one, groupid: this.teamOf(one.id) }),
      );
      this.events.emit('appear', client, one.id);
    };
    for (const thing of this.things.values()) {
      // The dead lie there for a while.
      if (thing.hp > 0 && check(thing.id, near(thing), () => this.sendGone(client, thing.id, thing.kind)))
        show(thing);
    }
    for (const drop of this.drops.values()) {
      if (
        check(drop.id, near(drop), () => client.send(Commands.C1507, (bytes) => bytes.writeUint32(drop.id)))
      )
        client.send(Commands.C1506, (bytes) => writeFields(bytes, DROP, drop));
    }
    for (const { role: player, room } of this.clients) {
      if (!player || player.id === role.id) continue;
      const place = { scene: player.sceneid, room, x: player.x, y: player.y };
      if (check(player.id, near(place), () => this.sendGone(client, player.id, Kind.Player)))
        show(figureOf(player));
    }
  }

  private sendGone(client: Client, id: number, kind: Kind): void {
    client.send(Commands.C1502, (bytes) => bytes.writeUint32(id).writeUint8(kind));
  }
}
