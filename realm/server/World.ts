import { Commands } from '../../src/net/Commands';
import type { GameByteArray } from '../../src/net/GameByteArray';
import { Cell, makeGrid, mapPlans } from '../content/maps/plan';
import { FOREST, TOWN } from '../content/tables';
import { maxHpOf } from './roles';
import type { Session } from './Session';

const STEP_MS = 450;
/** Cells around a player within which things are told to the client. */
const VIEW = { x: 15, y: 18 };
const REVIVE_MS = 8000;
const OFFSETS = [
  [0, -1],
  [1, -1],
  [1, 0],
  [1, 1],
  [0, 1],
  [-1, 1],
  [-1, 0],
  [-1, -1],
];

enum Kind {
  Player = 0,
  Monster = 1,
  Collection = 12,
}

interface Thing {
  id: number;
  kind: Kind;
  scene: number;
  x: number;
  y: number;
  dir: number;
  name: string;
  look: number;
  level: number;
  hp: number;
  maxhp: number;
  job: number;
  /** Where it belongs; it never strays far. */
  home: { x: number; y: number; reach: number };
  restsUntil: number;
}

interface Scene {
  columns: number;
  rows: number;
  grid: Uint8Array;
}

const BOT_NAMES =
  '云游客 青锋 听雨 石敢当 阿蛮 白露 孤舟 长风 小满 铁山 南星 半夏 松烟 拾荒人 夜行者 老酒 山鬼 折柳 归燕 寒江 木鱼 流萤 半山 晚舟'.split(
    ' ',
  );
const MONSTERS: [id: number, name: string, level: number, hp: number][] = [
  [2001, '梅花鹿', 3, 60],
  [2002, '灰狼', 8, 160],
  [2003, '骷髅战士', 15, 400],
  [2004, '食人魔', 25, 1200],
];

/** The maps, and everything on them that moves by itself. */
export class World {
  private readonly scenes = new Map<number, Scene>();
  private readonly things = new Map<number, Thing>();
  private readonly timer: ReturnType<typeof setInterval>;
  private nextId = 500_000;

  constructor(private readonly sessions: ReadonlySet<Session>) {
    const plans = mapPlans();
    for (const [i, scene] of [TOWN, FOREST].entries()) {
      const { columns, rows } = plans[i];
      this.scenes.set(scene, { columns, rows, grid: makeGrid(plans[i]) });
    }
    for (const [i, name] of BOT_NAMES.entries()) {
      const job = (i % 3) + 1;
      this.add(
        {
          kind: Kind.Player,
          scene: TOWN,
          name,
          look: 1000 + job + (i % 7 === 0 ? (job === 2 ? 2 : 0) : 0),
          job,
          level: 10 + i,
          hp: 500,
        },
        { x: 86, y: 108, reach: 11 },
      );
    }
    for (let i = 0; i < 46; i++) {
      const [look, name, level, hp] = MONSTERS[i % 2];
      this.add(
        { kind: Kind.Monster, scene: TOWN, name, look, job: 0, level, hp },
        { x: 50, y: 78, reach: 34 },
      );
    }
    for (let i = 0; i < 50; i++) {
      const [look, name, level, hp] = MONSTERS[1 + (i % 3)];
      this.add(
        { kind: Kind.Monster, scene: FOREST, name, look, job: 0, level, hp },
        { x: 40, y: 50, reach: 36 },
      );
    }
    for (let i = 0; i < 12; i++) {
      this.add(
        {
          kind: Kind.Collection,
          scene: i % 2 ? TOWN : FOREST,
          name: '灵草',
          look: 131,
          job: 0,
          level: 1,
          hp: 1,
        },
        { x: 56, y: 80, reach: 30 },
      );
    }
    this.timer = setInterval(() => this.tick(), STEP_MS);
  }

  stop(): void {
    clearInterval(this.timer);
  }

  isFree(scene: number, x: number, y: number): boolean {
    const map = this.scenes.get(scene);
    if (!map || x < 0 || y < 0 || x >= map.columns || y >= map.rows) return false;
    return map.grid[y * map.columns + x] !== Cell.Block;
  }

  /** A player's step: echoed when it can be made, else the player is put back. */
  step(session: Session, x: number, y: number, type: number): void {
    const { role } = session;
    if (!role) return;
    const reach = Math.max(Math.abs(x - role.x), Math.abs(y - role.y));
    if (reach > 2 || !this.isFree(role.sceneid, x, y)) {
      session.send(Commands.C1504, (bytes) => bytes.writeUint16(role.x).writeUint16(role.y));
      return;
    }
    role.x = x;
    role.y = y;
    this.tellMove(role.id, role.sceneid, x, y, type);
    this.updateView(session);
  }

  transfer(session: Session, scene: number, x: number, y: number): void {
    const { role } = session;
    if (!role) return;
    if (!this.isFree(scene, x, y)) {
      session.send(Commands.C1505, (bytes) => bytes.writeByte(4));
      return;
    }
    this.leave(session);
    Object.assign(role, { sceneid: scene, x, y });
    session.send(Commands.C1505, (bytes) =>
      bytes.writeByte(0).writeUint16(scene).writeUint16(x).writeUint16(y),
    );
  }

  /** The client is ready for what is around it. */
  enter(session: Session): void {
    session.seen.clear();
    this.updateView(session);
  }

  /** A player is gone from where he was. */
  leave(session: Session): void {
    const { role } = session;
    if (!role) return;
    for (const other of this.sessions)
      if (other.seen.delete(role.id)) this.sendGone(other, role.id, Kind.Player);
    session.seen.clear();
  }

  /** Strikes the monsters next to a player down. */
  killAround(session: Session): void {
    for (const id of [...session.seen]) {
      const thing = this.things.get(id);
      if (thing?.kind === Kind.Monster) this.hurt(thing, thing.hp, session.role?.id ?? 0);
    }
  }

  strike(session: Session, targetId: number): void {
    const thing = this.things.get(targetId);
    const { role } = session;
    if (!role || thing?.kind !== Kind.Monster || thing.hp <= 0) return;
    const reach = Math.max(Math.abs(thing.x - role.x), Math.abs(thing.y - role.y));
    if (reach <= (role.job === 1 ? 2 : 8))
      this.hurt(thing, 20 + Math.floor(Math.random() * 30) + role.level * 3, role.id);
  }

  private hurt(thing: Thing, damage: number, by: number): void {
    thing.hp = Math.max(thing.hp - damage, 0);
    this.tell(thing, Commands.C1602, (bytes) => {
      bytes
        .writeUint32(thing.id)
        .writeUint32(thing.hp)
        .writeUint32(thing.maxhp)
        .writeUint32(damage)
        .writeUint32(2);
      bytes.writeUint32(by).writeUint32(0).writeUint8(0).writeUint8(0);
    });
    this.tell(thing, Commands.C1612, (bytes) => {
      bytes.writeUint32(thing.id).writeUint32(thing.hp).writeUint32(0).writeUint32(thing.maxhp);
      bytes.writeUint32(0).writeUint32(0).writeUint32(0).writeUint32(0);
    });
    if (thing.hp > 0) return;
    this.tell(thing, Commands.C1613, (bytes) => {
      bytes.writeUint32(thing.id).writeUint16(thing.x).writeUint16(thing.y).writeUint16(0).writeUint32(by);
    });
    const known = [...this.sessions].filter((session) => session.seen.has(thing.id));
    setTimeout(() => {
      for (const session of known)
        if (session.seen.delete(thing.id)) this.sendGone(session, thing.id, thing.kind);
    }, 2500).unref();
    setTimeout(() => {
      thing.hp = thing.maxhp;
      Object.assign(thing, this.freePlace(thing.scene, thing.home));
    }, REVIVE_MS).unref();
  }

  private add(
    thing: Pick<Thing, 'kind' | 'scene' | 'name' | 'look' | 'job' | 'level' | 'hp'>,
    home: Thing['home'],
  ): void {
    const id = this.nextId++;
    const place = this.freePlace(thing.scene, home);
    this.things.set(id, {
      ...thing,
      ...place,
      id,
      dir: id % 8,
      maxhp: thing.hp,
      home,
      restsUntil: Date.now() + Math.random() * 6000,
    });
  }

  private freePlace(scene: number, { x, y, reach }: Thing['home']): { x: number; y: number } {
    for (let tries = 0; tries < 500; tries++) {
      const at = {
        x: Math.round(x + (Math.random() * 2 - 1) * reach),
        y: Math.round(y + (Math.random() * 2 - 1) * reach),
      };
      if (this.isFree(scene, at.x, at.y)) return at;
    }
    return { x, y };
  }

  private tick(): void {
    const now = Date.now();
    for (const thing of this.things.values()) {
      if (thing.kind === Kind.Collection || thing.hp <= 0 || now < thing.restsUntil) continue;
      if (Math.random() < (thing.kind === Kind.Player ? 0.12 : 0.4))
        thing.restsUntil = now + 1500 + Math.random() * 5000;
      else this.wander(thing);
    }
    for (const session of this.sessions) if (session.role) this.updateView(session);
  }

  private wander(thing: Thing): void {
    const { home } = thing;
    const far = Math.max(Math.abs(thing.x - home.x), Math.abs(thing.y - home.y)) > home.reach;
    if (far) thing.dir = directionTo(thing, home);
    else if (Math.random() < 0.25) thing.dir = (thing.dir + (Math.random() < 0.5 ? 1 : 7)) % 8;
    for (const turn of [0, 1, 7, 2, 6, 3, 5, 4]) {
      const dir = (thing.dir + turn) % 8;
      const [dx, dy] = OFFSETS[dir];
      if (!this.isFree(thing.scene, thing.x + dx, thing.y + dy)) continue;
      thing.x += dx;
      thing.y += dy;
      thing.dir = dir;
      this.tell(thing, Commands.C1503, (bytes) =>
        bytes.writeUint32(thing.id).writeUint16(thing.x).writeUint16(thing.y).writeByte(1).writeByte(0),
      );
      return;
    }
  }

  private tellMove(id: number, scene: number, x: number, y: number, type: number): void {
    for (const session of this.sessions) {
      if (session.role?.sceneid !== scene || (session.role.id !== id && !session.seen.has(id))) continue;
      session.send(Commands.C1503, (bytes) =>
        bytes.writeUint32(id).writeUint16(x).writeUint16(y).writeByte(type).writeByte(0),
      );
    }
  }

  private tell(thing: Thing, command: number, write: (bytes: GameByteArray) => void): void {
    for (const session of this.sessions) if (session.seen.has(thing.id)) session.send(command, write);
  }

  /** Tells a client what came into its view and what left it. */
  private updateView(session: Session): void {
    const { role } = session;
    if (!role) return;
    const near = (one: { scene: number; x: number; y: number }) =>
      one.scene === role.sceneid && Math.abs(one.x - role.x) <= VIEW.x && Math.abs(one.y - role.y) <= VIEW.y;
    for (const thing of this.things.values()) {
      const isNear = thing.hp > 0 && near(thing);
      if (isNear && !session.seen.has(thing.id)) {
        session.seen.add(thing.id);
        session.send(Commands.C1501, (bytes) => writeThing(bytes, thing));
      } else if (!isNear && thing.hp > 0 && session.seen.delete(thing.id)) {
        this.sendGone(session, thing.id, thing.kind);
      }
    }
    for (const other of this.sessions) {
      const { role: player } = other;
      if (!player || other === session) continue;
      const isNear = near({ scene: player.sceneid, x: player.x, y: player.y });
      if (isNear && !session.seen.has(player.id)) {
        session.seen.add(player.id);
        const thing = {
          ...player,
          kind: Kind.Player,
          dir: 4,
          look: 1000 + player.job,
          maxhp: maxHpOf(player),
        };
        session.send(Commands.C1501, (bytes) => writeThing(bytes, thing));
      } else if (!isNear && session.seen.delete(player.id)) {
        this.sendGone(session, player.id, Kind.Player);
      }
    }
  }

  private sendGone(session: Session, id: number, kind: Kind): void {
    session.send(Commands.C1502, (bytes) => bytes.writeUint32(id).writeUint8(kind));
  }
}

type Appearing = Pick<
  Thing,
  'id' | 'kind' | 'x' | 'y' | 'dir' | 'name' | 'look' | 'level' | 'hp' | 'maxhp' | 'job'
> & { sex?: number };

/** The record with which something appears on a map. */
function writeThing(bytes: GameByteArray, thing: Appearing): void {
  bytes
    .writeUint32(thing.id)
    .writeUint16(thing.x)
    .writeUint16(thing.y)
    .writeByte(thing.dir)
    .writeByte(thing.kind);
  if (thing.kind === Kind.Collection) {
    bytes.writeUint16(thing.look).writeUTFString(thing.name).writeUint32(0);
    return;
  }
  bytes.writeByte(0).writeUint32(0).writeUint32(thing.hp).writeUint32(thing.maxhp);
  if (thing.kind === Kind.Player) {
    bytes
      .writeUint16(thing.level)
      .writeByte(thing.sex ?? 1)
      .writeByte(thing.job)
      .writeUTFString(thing.name);
    bytes
      .writeUint32(thing.look)
      .writeUint32(310_010 + thing.job)
      .writeUint32(0)
      .writeUint32(0)
      .writeUint32(0);
    bytes
      .writeUint32(0)
      .writeUint32(0)
      .writeByte(0)
      .writeUint32(0)
      .writeUTFString('')
      .writeUint32(0)
      .writeByte(0);
    return;
  }
  bytes
    .writeUTFString(thing.name)
    .writeUint32(thing.look)
    .writeUint32(0)
    .writeUint32(0)
    .writeUint16(thing.level);
  bytes
    .writeUint32(0)
    .writeUint32(thing.look)
    .writeUint32(1)
    .writeUint32(0)
    .writeUint32(STEP_MS)
    .writeUint32(0)
    .writeUint32(0);
}

function directionTo(from: { x: number; y: number }, to: { x: number; y: number }): number {
  const [dx, dy] = [Math.sign(to.x - from.x), Math.sign(to.y - from.y)];
  return Math.max(
    OFFSETS.findIndex(([x, y]) => x === dx && y === dy),
    0,
  );
}
