import { ConfigData } from '../../src/core/ConfigData';
import { MoveType } from '../../src/core/enums';
import { AnimaType } from '../../src/core/kinds';
import type { Cell } from '../../src/grid/AStar';
import { ZelMapUtil } from '../../src/grid/ZelMapUtil';
import { Commands } from '../../src/net/Commands';
import { writeFields } from '../../src/net/fields';
import { GameByteArray } from '../../src/net/GameByteArray';
import { DROP, HEAD, MONSTER, PLAYER } from '../../src/world/appearFields';
import { receive } from '../items';
import type { Dice } from './Dice';

const { C1500, C1501, C1502, C1503, C1504, C1505, C1506, C1507, C1508, C1509 } = Commands;
const { C1600, C1602, C1605, C1607, C1609, C1611, C1612, C1613, C1614, C1624 } = Commands;

export const ME = 1;
export const HEALTH = 10_000;
/** Cells that a map has each way. */
export const SIZE = 130;
export const MIDDLE: Readonly<Cell> = { x: 65, y: 65 };
/** Far from where most stories happen. */
export const GATE: Readonly<Cell> = { x: 90, y: 100 };

/** On a meadow everybody walks through everybody; in a wood nobody walks through monsters, or trees. */
export const [MEADOW, WOOD] = [5, 6];

/** What a cell's byte says. */
const [BLOCKED, SAFE] = [1, 4];
const LONGEST_STEP = 2;
const [STEP_MS, STRIKE_MS] = [600, 1400];
/** Cells each way that the player sees. */
const VIEW = { x: 15, y: 18 };
/** Cells from which a monster gives up whom it follows. */
const GIVES_UP = 12;
const LIES_MS = 2500;
const PARALYSED = 1 << 12;
const GOLD = 1_019_000;
const CHARGE = 131;

/** A monster, one of the player's own beasts, or somebody who only stands there. */
export interface Other extends Cell {
  id: number;
  kind: AnimaType.Monster | AnimaType.Player;
  hp: number;
  ownerId: number;
  entry?: number;
  /** Follows whoever strikes it, and strikes back. */
  isWild: boolean;
  isAngry: boolean;
  restsUntil: number;
}

interface Message {
  at: number;
  run: () => void;
}

/** A step that the player has asked for, or a stroke at somebody. */
export interface Asked extends Cell {
  at: number;
  target?: number;
}

/**
 * A small realm that answers as the true one does. What is said takes its time either way, and nothing overtakes what
 * was said before.
 */
export class Realm {
  now = 0;
  scene = 0;
  readonly me = { ...MIDDLE, hp: HEALTH, job: 1 };
  readonly others = new Map<number, Other>();
  readonly drops = new Map<number, Cell>();
  readonly asked: Asked[] = [];
  /** Skills that he has cast, in their order. */
  readonly casts: number[] = [];
  /** Milliseconds that a word takes, at least and at most. */
  lag: [least: number, most: number] = [10, 60];
  /** Where the player comes to life who doesn't want to where he lies. */
  home = { scene: 0, x: 40, y: 40 };

  /** Others and drops of which the client knows. */
  private readonly seen = new Map<number, AnimaType>();
  private readonly heard: Message[] = [];
  private readonly said: Message[] = [];
  private readonly later: Message[] = [];
  private nextId = 100;
  private bonds = 0;
  /** The client is ready for what is around the player. */
  private isEntered = false;

  constructor(private readonly dice: Dice) {}

  /** The client says something. */
  hear(command: number, payload: GameByteArray | null = null): void {
    const bytes = new GameByteArray(payload?.buffer);
    this.send(this.heard, () => this.answer(command, bytes));
  }

  pass(ms: number): void {
    this.now += ms;
    for (const line of [this.heard, this.later, this.said])
      for (let [next] = line; next && next.at <= this.now; [next] = line) {
        line.shift();
        next.run();
      }
    for (const one of this.others.values()) if (this.now >= one.restsUntil) this.lead(one);
    this.look();
  }

  after(ms: number, run: () => void): void {
    this.later.push({ at: this.now + ms, run });
    this.later.sort((one, other) => one.at - other.at);
  }

  /** The file of a map: a field within a wall. On the meadow nobody fights where people come to life. */
  bringGrid(take: (grid: ArrayBuffer) => void): void {
    const file = new Uint8Array(8 + SIZE * SIZE);
    new Uint32Array(file.buffer, 0, 2).fill(SIZE);
    for (let i = 0; i < SIZE * SIZE; i++) {
      const cell = { x: i % SIZE, y: Math.floor(i / SIZE) };
      const isSafe = this.scene === MEADOW && ZelMapUtil.getDistance(cell, this.home) < 4;
      file[8 + i] = !this.isFree(cell) ? BLOCKED : isSafe ? SAFE : 0;
    }
    this.after(this.dice.between(50, 400), () => take(file.buffer));
  }

  isFree({ x, y }: Readonly<Cell>): boolean {
    const isTree = this.scene === WOOD && x % 7 === 3 && y % 5 === 2;
    return !isTree && x > 0 && y > 0 && x < SIZE - 1 && y < SIZE - 1;
  }

  get living(): Other[] {
    return [...this.others.values()].filter(({ hp, ownerId }) => hp > 0 && ownerId !== ME);
  }

  // What befalls the player

  /** He comes to a map. */
  enter(scene: number, { x, y }: Readonly<Cell>): void {
    Object.assign(this.me, { x, y });
    this.empty(scene);
    this.tell(C1505, (bytes) => bytes.writeByte(0).writeUint16(scene).writeUint16(x).writeUint16(y));
  }

  /** A scroll carries him off. */
  scatter({ x, y }: Readonly<Cell>): void {
    Object.assign(this.me, { x, y });
    this.tellMove(ME, x, y, MoveType.Teleport);
  }

  /** Something holds him fast for a while. */
  bind(ms: number): void {
    this.tellStates(++this.bonds);
    this.after(ms, () => this.tellStates(--this.bonds));
  }

  revive(isHere: boolean): void {
    const { me, home } = this;
    if (me.hp > 0) return;
    if (!isHere) Object.assign(me, { x: home.x, y: home.y });
    const scene = isHere ? this.scene : home.scene;
    if (scene !== this.scene) this.empty(scene);
    me.hp = HEALTH;
    this.tell(C1614, (bytes) => bytes.writeUint32(scene).writeUint16(me.x).writeUint16(me.y));
    this.tell(C1509, (bytes) => bytes.writeUTFString(JSON.stringify({ id: ME, state: 0, hp: HEALTH })));
    this.tellLife(ME, HEALTH);
  }

  heal(life: number): void {
    const { me } = this;
    me.hp = Math.min(me.hp + life, HEALTH);
    this.tell(C1624, (bytes) => bytes.writeUint32(ME).writeUint32(life).writeUint32(1));
    this.tellLife(ME, me.hp, 1);
  }

  add(kind: Other['kind'], { x, y }: Readonly<Cell>, more: Partial<Other> = {}): Other {
    const id = this.nextId++;
    const one = {
      id,
      kind,
      x,
      y,
      hp: 1000,
      ownerId: 0,
      isWild: false,
      isAngry: false,
      restsUntil: 0,
      ...more,
    };
    this.others.set(id, one);
    return one;
  }

  /** Something falls to the ground. */
  drop({ x, y }: Readonly<Cell>): number {
    const id = this.nextId++;
    this.drops.set(id, { x, y });
    return id;
  }

  /** The player loses health, or somebody else does. */
  hurt(id: number, damage: number, by = 0): void {
    const target = id === ME ? this.me : this.others.get(id);
    if (!target || target.hp <= 0) return;
    target.hp = Math.max(target.hp - damage, 0);
    this.tell(C1602, (bytes) => {
      for (const value of [id, target.hp, HEALTH, damage, 0, by, 0]) bytes.writeUint32(value);
      bytes.writeUint8(0).writeUint8(0);
    });
    this.tellLife(id, target.hp);
    if (target.hp > 0) return;
    const { x, y } = target;
    this.tell(C1613, (bytes) =>
      bytes.writeUint32(id).writeUint16(x).writeUint16(y).writeUint16(0).writeUint32(by),
    );
    if (id !== ME) this.after(LIES_MS, () => this.others.delete(id));
  }

  // What he asks for

  private answer(command: number, bytes: GameByteArray): void {
    if (command === C1500) this.welcome();
    else if (command === C1503) this.step(bytes.readInt16(), bytes.readInt16(), bytes.readByte());
    else if (command === C1505) this.enter(bytes.readInt16(), { x: bytes.readInt16(), y: bytes.readInt16() });
    else if (command === C1508) this.pick(bytes.readUint32());
    else if (command === C1614) this.revive(bytes.readUint8() === 1);
    else if (command === C1605) {
      const skill = bytes.readInt32();
      // Where he believes to stand.
      bytes.readInt32();
      this.cast(skill, bytes.readUint32(), { x: bytes.readInt16(), y: bytes.readInt16() });
    }
  }

  private welcome(): void {
    const { x, y, hp, job } = this.me;
    const look = { name: '我', sex: 1, level: 75, clothtid: 1001 };
    const record = { id: ME, x, y, hp, maxhp: HEALTH, job, state: hp > 0 ? 0 : 1, ...look };
    this.tell(C1500, (bytes) => bytes.writeUTFString(JSON.stringify([record])));
    this.isEntered = true;
  }

  private step(x: number, y: number, type: number): void {
    const { me } = this;
    this.asked.push({ at: this.now, x, y });
    // One that was meant for the last map leads too far on this one.
    const isTooFar = !this.isEntered || ZelMapUtil.getDistance(me, { x, y }) > LONGEST_STEP;
    if (me.hp <= 0 || isTooFar || !this.isFree({ x, y })) {
      this.tell(C1504, (bytes) => bytes.writeUint16(me.x).writeUint16(me.y));
      return;
    }
    Object.assign(me, { x, y });
    this.tellMove(ME, x, y, type);
  }

  private cast(skill: number, target: number, at: Cell): void {
    const { me } = this;
    this.casts.push(skill);
    const { cd = 0, range = 1, hurtKind = 0, summomPramas: summons } = ConfigData.ins().Skills[skill] ?? {};
    if (hurtKind !== 0) this.asked.push({ at: this.now, x: me.x, y: me.y, target });
    if (me.hp <= 0) return;
    this.tell(C1605, (bytes) => {
      bytes.writeUint32(ME).writeUint32(skill).writeUint16(me.x).writeUint16(me.y);
      bytes.writeUint32(target).writeUint16(at.x).writeUint16(at.y).writeUint16(0);
    });
    if (cd > 0) this.tell(C1609, (bytes) => bytes.writeUint32(skill).writeInt32(cd));
    if (summons) {
      const entry = JSON.parse(summons).id;
      for (const one of this.others.values()) if (one.entry === entry) this.others.delete(one.id);
      this.add(AnimaType.Monster, { x: me.x + 1, y: me.y }, { ownerId: ME, entry });
    } else if (hurtKind === 0) this.heal(500);
    const struck = this.others.get(target);
    if (hurtKind === 0 || !struck || ZelMapUtil.getDistance(me, struck) > range) return;
    if (skill === CHARGE) this.charge(struck);
    struck.isAngry = struck.isWild;
    this.hurt(target, 100, ME);
  }

  /** The player runs up to somebody, however far that is. */
  private charge({ x, y }: Cell): void {
    const { me } = this;
    Object.assign(me, { x: x + Math.sign(me.x - x), y: y + Math.sign(me.y - y) });
    this.tell(C1607, (bytes) =>
      bytes.writeUint32(ME).writeUint8(0).writeUint16(me.x).writeUint16(me.y).writeUint32(CHARGE),
    );
  }

  private pick(id: number): void {
    const isThere = this.drops.delete(id);
    this.tell(C1508, (bytes) => bytes.writeByte(isThere ? 0 : 1).writeUint32(id));
  }

  // What others do

  /** Wild ones go for whoever has struck them, and beasts follow their owner. */
  private lead(one: Other): void {
    const { me, now } = this;
    const { id, x, y, ownerId } = one;
    const far = ZelMapUtil.getDistance(one, me);
    if (far > GIVES_UP) one.isAngry = false;
    if (one.hp <= 0 || me.hp <= 0 || (ownerId === ME ? far <= 2 : !one.isAngry)) return;
    if (far > 1) {
      one.restsUntil = now + STEP_MS;
      one.x += Math.sign(me.x - x);
      one.y += Math.sign(me.y - y);
      this.tellMove(id, one.x, one.y, MoveType.Walk);
      return;
    }
    one.restsUntil = now + STRIKE_MS;
    this.tell(C1600, (bytes) =>
      bytes.writeUint32(id).writeUint32(0).writeUint8(0).writeUint16(x).writeUint16(y).writeUint16(0),
    );
    this.hurt(ME, 1, id);
  }

  /** Tells of what has come into view, and of what has left it. */
  private look(): void {
    if (!this.isEntered) return;
    const { seen, me, others, drops } = this;
    const isNear = ({ x, y }: Cell) => Math.abs(x - me.x) <= VIEW.x && Math.abs(y - me.y) <= VIEW.y;
    for (const [id, kind] of seen) {
      const one = others.get(id) ?? drops.get(id);
      if (one && isNear(one)) continue;
      seen.delete(id);
      if (kind === AnimaType.ITEM) this.tell(C1507, (bytes) => bytes.writeUint32(id));
      else this.tell(C1502, (bytes) => bytes.writeUint32(id).writeUint8(kind));
    }
    for (const [id, one] of others) if (!seen.has(id) && isNear(one)) this.show(one);
    for (const [id, at] of drops) if (!seen.has(id) && isNear(at)) this.showDrop(id, at);
  }

  private showDrop(id: number, { x, y }: Cell): void {
    this.seen.set(id, AnimaType.ITEM);
    this.tell(C1506, (bytes) => writeFields(bytes, DROP, { id, itemId: GOLD, x, y, num: 1, tx: x, ty: y }));
  }

  private show({ id, kind, x, y, hp, ownerId, entry = 2002 }: Other): void {
    const life = { hp, maxhp: HEALTH, level: 10 };
    this.seen.set(id, kind);
    this.tell(C1501, (bytes) => {
      writeFields(bytes, HEAD, { id, x, y, dir: 4, type: kind });
      if (kind === AnimaType.Player)
        writeFields(bytes, PLAYER, { ...life, name: '路人', clothtid: 1001, job: 1 });
      else writeFields(bytes, MONSTER, { ...life, name: '狼', clothtid: 1, ownerId, entry, movespeed: 450 });
    });
  }

  private empty(scene: number): void {
    this.scene = scene;
    this.others.clear();
    this.drops.clear();
    this.seen.clear();
    this.isEntered = false;
  }

  // How it is told

  private tellMove(id: number, x: number, y: number, type: number): void {
    this.tell(C1503, (bytes) =>
      bytes.writeUint32(id).writeUint16(x).writeUint16(y).writeByte(type).writeByte(0),
    );
  }

  private tellLife(id: number, hp: number, kind = 0): void {
    this.tell(C1612, (bytes) => {
      for (const value of [id, hp, 100, HEALTH, 100, 0, 0, kind]) bytes.writeUint32(value);
    });
  }

  private tellStates(bonds: number): void {
    this.tell(C1611, (bytes) => bytes.writeUint32(ME).writeUint32(bonds > 0 ? PARALYSED : 0));
  }

  private tell(command: Commands, write: (bytes: GameByteArray) => unknown): void {
    const bytes = new GameByteArray();
    write(bytes);
    this.send(this.said, () => receive(command, (payload) => payload.writeArrayBuffer(bytes.buffer)));
  }

  private send(line: Message[], run: () => void): void {
    const at = Math.max(this.now + this.dice.between(...this.lag), line.at(-1)?.at ?? 0);
    line.push({ at, run });
  }
}
