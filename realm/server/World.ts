/*
 * Simulates the maps on the server: it keeps the grids of cells, the things that move by
 * themselves and the drops, and tells each client what enters or leaves its view. An interval
 * calls `tick`, which moves the things by `wander` and `walk` and then refreshes the views.
 * Players change their own place through `step`, `transfer` and `scatter`. Both sides meet in
 * `client.seen`: `tell` reaches just the clients that have an id in it, and the player whose id it
 * is. Real players aren't among `things`; they are found through the set of clients.
 */
import { Commands } from '../../src/net/Commands';
import type { GameByteArray } from '../../src/net/GameByteArray';
import { ZelMapUtil } from '../../src/world/path/ZelMapUtil';
import { Cell, makeGrid, mapPlans } from '../content/maps/plan';
import { FOREST, TOWN } from '../content/tables/world';
import { give, Reason } from './bag';
import type { Client } from './Client';
import { looksOf, maxHpOf } from './roles';
import {
  type Drop,
  inhabitants,
  Kind,
  type Place,
  STEP_MS,
  type Thing,
  writeDrop,
  writeThing,
} from './things';

/** Cells around a player within which things are told to the client. */
const VIEW = { x: 15, y: 18 };

interface Scene {
  columns: number;
  rows: number;
  /**
   * One byte for each cell, row after row. With 10 columns, the cell (3, 2) is at 2 * 10 + 3 = 23.
   */
  grid: Uint8Array;
}

/** The maps, everything on them that moves by itself, and who sees what. */
export class World {
  readonly things = new Map<number, Thing>();
  readonly drops = new Map<number, Drop>();
  /** What a monster with a foe does instead of wandering. */
  hunt: (thing: Thing) => boolean = () => false;
  private readonly scenes = new Map<number, Scene>();
  private readonly timer: ReturnType<typeof setInterval>;
  /**
   * Things and drops take their ids from the same counter, because both end up in `client.seen`.
   * The ids of roles go there too, so they must not fall into this range.
   */
  private nextId = 500_000;

  constructor(private readonly clients: ReadonlySet<Client>) {
    const plans = mapPlans();
    // Plans are matched by position: the first is the town's, the second the forest's. On a scene
    // without a grid, `isFree` is false everywhere.
    for (const [i, scene] of [TOWN, FOREST].entries()) {
      const { columns, rows } = plans[i];
      this.scenes.set(scene, { columns, rows, grid: makeGrid(plans[i]) });
    }
    // The grids have to exist by now, because `add` looks for a free cell.
    for (const one of inhabitants()) this.add(one);
    this.timer = setInterval(() => this.tick(), STEP_MS);
  }

  stop(): void {
    clearInterval(this.timer);
  }

  /**
   * Cells outside the map and unknown scenes give `undefined`, which counts as blocked.
   */
  isFree(scene: number, x: number, y: number): boolean {
    return ![Cell.Block, undefined].includes(this.cellAt(scene, x, y));
  }

  isSafe({ scene, x, y }: Place): boolean {
    return this.cellAt(scene, x, y) === Cell.Safe;
  }

  private cellAt(scene: number, x: number, y: number): Cell | undefined {
    const map = this.scenes.get(scene);
    // Without the check of `x`, a cell beyond the right edge would be read from the next row: with
    // 10 columns, (10, 2) has the index of (0, 3).
    if (!map || x < 0 || y < 0 || x >= map.columns || y >= map.rows) return undefined;
    return map.grid[y * map.columns + x];
  }

  /**
   * The hit points passed in also become the maximum, so a thing must be added in full health. The
   * random rest of up to 6 seconds keeps the things from setting off all at once.
   */
  add(one: Omit<Thing, 'id' | 'x' | 'y' | 'dir' | 'restsUntil' | 'foe' | 'maxhp'>): void {
    const id = this.nextId++;
    const restsUntil = Date.now() + Math.random() * 6000;
    const place = this.freePlace(one.scene, one.home);
    this.things.set(id, { ...one, ...place, id, dir: id % 8, maxhp: one.hp, restsUntil, foe: 0 });
  }

  /**
   * Tries random cells in a square around the centre, at most `reach` away on each axis. After 500
   * failures it returns the centre, even if that is blocked.
   */
  freePlace(scene: number, { x, y, reach }: Thing['home']): { x: number; y: number } {
    for (let tries = 0; tries < 500; tries++) {
      const at = {
        x: Math.round(x + (Math.random() * 2 - 1) * reach),
        y: Math.round(y + (Math.random() * 2 - 1) * reach),
      };
      if (this.isFree(scene, at.x, at.y)) return at;
    }
    return { x, y };
  }

  /** A player's step: echoed when it can be made, else the player is put back. */
  step(client: Client, x: number, y: number, type: number): void {
    const { role } = client;
    if (!role) return;
    // The role hasn't changed yet, so the refusal carries the place where the server still has the
    // player.
    if (role.hp <= 0 || ZelMapUtil.getDistance(role, { x, y }) > 2 || !this.isFree(role.sceneid, x, y)) {
      client.send(Commands.C1504, (bytes) => bytes.writeUint16(role.x).writeUint16(role.y));
      return;
    }
    role.x = x;
    role.y = y;
    // This is the echo as well: `tell` also reaches the walker, by the id of his role.
    this.tellMove(role.id, x, y, type);
    this.updateView(client);
  }

  /**
   * Unlike `step`, this checks no distance, only that the target is free. A refusal leaves the
   * player where he is.
   */
  transfer(client: Client, scene: number, x: number, y: number): void {
    const { role } = client;
    if (!role) return;
    if (!this.isFree(scene, x, y)) {
      client.send(Commands.C1505, (bytes) => bytes.writeByte(4));
      return;
    }
    // Others lose sight of him now, not at their next update. His own `seen` is emptied too, so
    // `tick` passes him over until `enter` or a move fills it again.
    this.leave(client);
    Object.assign(role, { sceneid: scene, x, y });
    client.send(Commands.C1505, (bytes) =>
      bytes.writeByte(0).writeUint16(scene).writeUint16(x).writeUint16(y),
    );
  }

  /** Puts a player somewhere near on the same map. */
  scatter(client: Client): void {
    const { role } = client;
    if (!role) return;
    Object.assign(role, this.freePlace(role.sceneid, { x: role.x, y: role.y, reach: 12 }));
    // A forced placement, not a walk.
    this.tellMove(role.id, role.x, role.y, 3);
    this.updateView(client);
  }

  /** The client is ready for what is around it. */
  enter(client: Client): void {
    // With `seen` empty, everything nearby counts as new and is sent again.
    client.seen.clear();
    this.updateView(client);
  }

  /** A player is gone from where he was. */
  leave(client: Client): void {
    const { role } = client;
    if (!role) return;
    for (const other of this.clients)
      if (other.seen.delete(role.id)) this.sendGone(other, role.id, Kind.Player);
    client.seen.clear();
  }

  /** Tells everybody who sees something, and the one it is. */
  tell(id: number, command: Commands, write: (bytes: GameByteArray) => void): void {
    // `write` runs once for each receiver, so it must give the same bytes every time.
    for (const client of this.clients)
      if (client.seen.has(id) || client.role?.id === id) client.send(command, write);
  }

  tellMove(id: number, x: number, y: number, type: number): void {
    this.tell(id, Commands.C1503, (bytes) =>
      bytes.writeUint32(id).writeUint16(x).writeUint16(y).writeByte(type).writeByte(0),
    );
  }

  /** Hit points; the kind says how healing is shown. */
  tellLife(id: number, hp: number, maxhp: number, kind = 0): void {
    this.tell(id, Commands.C1612, (bytes) => {
      bytes.writeUint32(id).writeUint32(hp).writeUint32(100).writeUint32(maxhp).writeUint32(100);
      bytes.writeUint32(0).writeUint32(0).writeUint32(kind);
    });
  }

  /**
   * Needed after a change of looks, since `updateView` sends them only when a player comes into
   * view.
   */
  tellLooks({ role }: Client): void {
    if (!role) return;
    const text = JSON.stringify({ id: role.id, ...looksOf(role), maxhp: maxHpOf(role), level: role.level });
    this.tell(role.id, Commands.C1509, (bytes) => bytes.writeUTFString(text));
  }

  /** What one sees of a player that the realm plays. */
  strangerOf(id: number): object[] {
    const thing = this.things.get(id);
    // A monster, an unknown id or a real player gives an empty list.
    if (thing?.kind !== Kind.Player) return [];
    const { name, job, sex, level, hp, maxhp, look, weapon } = thing;
    return [
      { id, name, job, sex, level, hp, MaxHP: maxhp, clothtid: look, swordid: weapon, power: level * 120 },
    ];
  }

  drop(place: Place, itemId: number, num: number): void {
    // A reach of 1.4 rounds to one cell at most: from x = 40, the drop lands at 39, 40 or 41.
    const at = this.freePlace(place.scene, { x: place.x, y: place.y, reach: 1.4 });
    const id = this.nextId++;
    this.drops.set(id, { id, itemId, num, scene: place.scene, ...at, from: { x: place.x, y: place.y } });
    // `unref` lets the process end while drops still lie around.
    setTimeout(() => this.removeDrop(id), 120_000).unref();
  }

  pick(client: Client, id: number): void {
    const drop = this.drops.get(id);
    const { role } = client;
    const isNear = role !== null && drop?.scene === role.sceneid && ZelMapUtil.getDistance(drop, role) <= 2;
    // `give` is called only for a drop that exists and is near. If it refuses, the drop stays on
    // the map.
    const isTaken = isNear && drop !== undefined && give(client, drop.itemId, drop.num, Reason.Picked);
    client.send(Commands.C1508, (bytes) => bytes.writeByte(isTaken ? 0 : 1).writeUint32(id));
    if (isTaken) this.removeDrop(id);
  }

  /**
   * The timer also fires for a drop picked up earlier. By then no client has its id, so nothing is
   * sent.
   */
  private removeDrop(id: number): void {
    this.drops.delete(id);
    for (const client of this.clients)
      if (client.seen.delete(id)) client.send(Commands.C1507, (bytes) => bytes.writeUint32(id));
  }

  /** Takes something off the map for those who see it. */
  hide(thing: Thing): void {
    // The thing stays in `things`. With hit points left, it would reappear at the next update of a
    // view.
    for (const client of this.clients)
      if (client.seen.delete(thing.id)) this.sendGone(client, thing.id, thing.kind);
  }

  private tick(): void {
    const now = Date.now();
    for (const thing of this.things.values()) {
      if (thing.kind === Kind.Collection || thing.hp <= 0 || now < thing.restsUntil) continue;
      // A successful hunt uses up this tick; otherwise the thing rests or wanders in spite of its
      // foe.
      if (thing.foe && this.hunt(thing)) continue;
      // Chance of a rest of 1.5 to 6.5 seconds. At 0.4, a monster makes 0.6 / 0.4 = 1.5 steps on
      // average between rests; at 0.12, a player makes about 7.
      if (Math.random() < (thing.kind === Kind.Player ? 0.12 : 0.4))
        thing.restsUntil = now + 1500 + Math.random() * 5000;
      else this.wander(thing);
    }
    for (const client of this.clients) if (client.seen.size > 0) this.updateView(client);
  }

  private wander(thing: Thing): void {
    // Beyond its reach a thing heads home. Within it, one time in four it turns by one of the
    // eight directions; adding 7 turns it back by one, so 0 becomes 7.
    if (ZelMapUtil.getDistance(thing, thing.home) > thing.home.reach)
      thing.dir = directionTo(thing, thing.home);
    else if (Math.random() < 0.25) thing.dir = (thing.dir + (Math.random() < 0.5 ? 1 : 7)) % 8;
    this.walk(thing);
  }

  /** A step ahead, or beside what is in the way. */
  walk(thing: Thing): void {
    // Tries the sides closest to the old direction first and the way back last. If all eight cells
    // are blocked, the thing stays and nobody is told.
    for (const turn of [0, 1, 7, 2, 6, 3, 5, 4]) {
      const dir = (thing.dir + turn) % 8;
      const { x, y } = ZelMapUtil.getPos(thing, dir, 1);
      if (!this.isFree(thing.scene, x, y)) continue;
      Object.assign(thing, { x, y, dir });
      this.tellMove(thing.id, x, y, 1);
      return;
    }
  }

  /** Tells a client what came into its view and what left it. */
  private updateView(client: Client): void {
    const { role, seen } = client;
    if (!role) return;
    // A rectangle with its borders included: 31 cells wide and 37 high, the player's own among
    // them.
    const near = (one: Place) =>
      one.scene === role.sceneid && Math.abs(one.x - role.x) <= VIEW.x && Math.abs(one.y - role.y) <= VIEW.y;
    /** True when it has just come into view. */
    const check = (id: number, isNear: boolean, gone: () => void) => {
      // `delete` is true only if the client had been shown the object, so `gone` never runs for an
      // unknown one.
      if (!isNear && seen.delete(id)) gone();
      if (!isNear || seen.has(id)) return false;
      seen.add(id);
      return true;
    };
    // A dead thing skips `check`: it is neither announced nor withdrawn here, whereas `hide` can
    // take it away.
    for (const thing of this.things.values()) {
      // The dead lie there for a while.
      if (thing.hp > 0 && check(thing.id, near(thing), () => this.sendGone(client, thing.id, thing.kind)))
        client.send(Commands.C1501, (bytes) => writeThing(bytes, thing));
    }
    for (const drop of this.drops.values()) {
      if (
        check(drop.id, near(drop), () => client.send(Commands.C1507, (bytes) => bytes.writeUint32(drop.id)))
      )
        client.send(Commands.C1506, (bytes) => writeDrop(bytes, drop));
    }
    for (const { role: player } of this.clients) {
      // Clients without a role are skipped, so it is `leave` that must remove a player who has
      // gone.
      if (!player || player.id === role.id) continue;
      const place = { scene: player.sceneid, x: player.x, y: player.y };
      if (!check(player.id, near(place), () => this.sendGone(client, player.id, Kind.Player))) continue;
      const { clothtid, swordid } = looksOf(player);
      client.send(Commands.C1501, (bytes) =>
        writeThing(bytes, {
          ...player,
          kind: Kind.Player,
          dir: 4,
          look: clothtid,
          weapon: swordid,
          maxhp: maxHpOf(player),
          creature: null,
        }),
      );
    }
  }

  private sendGone(client: Client, id: number, kind: Kind): void {
    client.send(Commands.C1502, (bytes) => bytes.writeUint32(id).writeUint8(kind));
  }
}

/** Diagonally until the two are in line. */
export function directionTo(from: { x: number; y: number }, to: { x: number; y: number }): number {
  // The signs shorten the way to one cell. From (10, 10) to (13, 8) they are (1, -1); two steps
  // later, at (12, 8), they are (1, 0).
  return ZelMapUtil.getDirByXY(0, 0, Math.sign(to.x - from.x), Math.sign(to.y - from.y));
}
