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

/** Id of the own player. */
export const ME = 1;
/** Full health of every figure. */
export const HEALTH = 10_000;
/** Width and height of a map in cells. */
export const SIZE = 130;
export const MIDDLE: Readonly<Cell> = { x: 65, y: 65 };
/** The cell of the portal, far from where most stories happen. */
export const GATE: Readonly<Cell> = { x: 90, y: 100 };

/**
 * Ids of the maps. On the meadow, players walk through all figures. In the wood, they can't walk through monsters or
 * trees.
 */
export const MEADOW = 5;
export const WOOD = 6;

/** Values of cells in a map's file. */
const BLOCKED = 1;
const SAFE = 4;
/** The longest step, in cells. */
const LONGEST_STEP = 2;
/** Milliseconds between two steps of a monster. */
const STEP_MS = 600;
/** Milliseconds between two attacks of a monster. */
const STRIKE_MS = 1400;
/** The player sees figures that are at most this many cells away. */
const VIEW = { x: 15, y: 18 };
/** A monster stops following the player when he is more than this many cells away. */
const GIVES_UP = 12;
/** A cast counts as early if it comes more than this many milliseconds before the end of the skill's cooldown. */
const EARLY_MS = 500;
/** Milliseconds for which a dead monster stays on the map. */
const LIES_MS = 2500;
/** Bit of the state in which the player can't move. */
const PARALYSED = 1 << 12;
/** Item that all drops contain. */
const GOLD = 1_019_000;
/** The warrior's skill that moves him to his target. */
const CHARGE = 131;

/** A monster, a beast of the own player, or another player. */
export interface Figure extends Cell {
  id: number;
  kind: AnimaType.Monster | AnimaType.Player;
  hp: number;
  /** Id of the player to whom it belongs; 0 for none. */
  ownerId: number;
  entry?: number;
  isBoss?: boolean;
  /** Whether it follows a player who attacks it, and strikes back. */
  isWild: boolean;
  /** Whether it was attacked, and fights now. */
  isAngry: boolean;
  /** When it can act again. */
  restsUntil: number;
}

interface Message {
  at: number;
  run: () => void;
}

/** A request of the player: a step, or an attack if it has a target. */
export interface Request extends Cell {
  at: number;
  target?: number;
}

/**
 * A small server that answers as the real server does. Messages need some time in both directions, and arrive in
 * their order.
 */
export class TestServer {
  /** Milliseconds since the story began. */
  now = 0;
  /** Id of the player's map. */
  scene = 0;
  readonly me = { ...MIDDLE, hp: HEALTH, job: 1 };
  readonly figures = new Map<number, Figure>();
  readonly drops = new Map<number, Cell>();
  readonly requests: Request[] = [];
  /** The skills that the player has cast, in their order. */
  readonly casts: number[] = [];
  /** The skills that the player has cast although they were cooling down. */
  readonly earlyCasts: number[] = [];
  /** The least and the greatest number of milliseconds that a message needs. */
  lag: [least: number, most: number] = [10, 60];
  /** Where the player is revived if he doesn't want to be revived on the spot. */
  home = { scene: 0, x: 40, y: 40 };

  /** Called when the player has killed a figure. */
  killed: (figure: Figure) => void = () => {};

  /** When each skill has cooled down, by its id. */
  private readonly readyAt = new Map<number, number>();
  /** The figures and drops that the client knows, by id. */
  private readonly known = new Map<number, AnimaType>();
  /** Requests of the client that haven't arrived yet. */
  private readonly requestsUnderWay: Message[] = [];
  /** Answers of the server that haven't arrived yet. */
  private readonly answersUnderWay: Message[] = [];
  /** Actions of the server that happen later. */
  private readonly timers: Message[] = [];
  private nextId = 100;
  /** How many effects paralyse the player now. */
  private paralyses = 0;
  /** Whether the client has loaded the map, and can show the figures around the player. */
  private isEntered = false;

  constructor(private readonly dice: Dice) {}

  /** Called when the client sends a request. */
  receiveRequest(command: number, payload: GameByteArray | null = null): void {
    const bytes = new GameByteArray(payload?.buffer);
    this.schedule(this.requestsUnderWay, () => this.answer(command, bytes));
  }

  /** Lets some time pass. */
  pass(ms: number): void {
    this.now += ms;
    for (const queue of [this.requestsUnderWay, this.timers, this.answersUnderWay]) {
      for (let [next] = queue; next && next.at <= this.now; [next] = queue) {
        queue.shift();
        next.run();
      }
    }
    for (const figure of this.figures.values()) {
      if (this.now >= figure.restsUntil) this.moveMonster(figure);
    }
    this.updateView();
  }

  after(ms: number, run: () => void): void {
    this.timers.push({ at: this.now + ms, run });
    this.timers.sort((figure, other) => figure.at - other.at);
  }

  /**
   * Delivers the file of a map: a field inside a wall. On the meadow, the place where players are revived is a safe
   * area.
   */
  loadGrid(take: (grid: ArrayBuffer) => void): void {
    const file = new Uint8Array(8 + SIZE * SIZE);
    new Uint32Array(file.buffer, 0, 2).fill(SIZE);
    for (let i = 0; i < SIZE * SIZE; i++) {
      const cell = { x: i % SIZE, y: Math.floor(i / SIZE) };
      const isSafe = this.scene === MEADOW && ZelMapUtil.getDistance(cell, this.home) < 4;
      if (!this.isFree(cell)) file[8 + i] = BLOCKED;
      else if (isSafe) file[8 + i] = SAFE;
    }
    this.after(this.dice.between(50, 400), () => take(file.buffer));
  }

  /** Whether a cell is inside the wall and not a tree. */
  isFree({ x, y }: Readonly<Cell>): boolean {
    const isTree = this.scene === WOOD && x % 7 === 3 && y % 5 === 2;
    return !isTree && x > 0 && y > 0 && x < SIZE - 1 && y < SIZE - 1;
  }

  /** The living figures that don't belong to the player. */
  get living(): Figure[] {
    return [...this.figures.values()].filter(({ hp, ownerId }) => hp > 0 && ownerId !== ME);
  }

  /** Brings the player to a map. */
  enter(scene: number, { x, y }: Readonly<Cell>): void {
    Object.assign(this.me, { x, y });
    this.empty(scene);
    this.send(C1505, (bytes) => bytes.writeByte(0).writeUint16(scene).writeUint16(x).writeUint16(y));
  }

  /** Teleports the player on his map. */
  teleport({ x, y }: Readonly<Cell>): void {
    Object.assign(this.me, { x, y });
    this.sendMove(ME, x, y, MoveType.Teleport);
  }

  /** Paralyses the player for some time. */
  paralyse(ms: number): void {
    this.sendStates(++this.paralyses);
    this.after(ms, () => this.sendStates(--this.paralyses));
  }

  revive(isHere: boolean): void {
    const { me, home } = this;
    if (me.hp > 0) return;
    if (!isHere) Object.assign(me, { x: home.x, y: home.y });
    const scene = isHere ? this.scene : home.scene;
    if (scene !== this.scene) this.empty(scene);
    me.hp = HEALTH;
    this.send(C1614, (bytes) => bytes.writeUint32(scene).writeUint16(me.x).writeUint16(me.y));
    this.send(C1509, (bytes) => bytes.writeUTFString(JSON.stringify({ id: ME, state: 0, hp: HEALTH })));
    this.sendHealth(ME, HEALTH);
  }

  heal(life: number): void {
    const { me } = this;
    me.hp = Math.min(me.hp + life, HEALTH);
    this.send(C1624, (bytes) => bytes.writeUint32(ME).writeUint32(life).writeUint32(1));
    this.sendHealth(ME, me.hp, 1);
  }

  add(kind: Figure['kind'], { x, y }: Readonly<Cell>, more: Partial<Figure> = {}): Figure {
    const id = this.nextId++;
    const figure = {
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
    this.figures.set(id, figure);
    return figure;
  }

  /** Adds a drop, and returns its id. */
  drop({ x, y }: Readonly<Cell>): number {
    const id = this.nextId++;
    this.drops.set(id, { x, y });
    return id;
  }

  /** Takes health from the player or another figure. `by` is the id of the attacker. */
  hurt(id: number, damage: number, by = 0): void {
    const target = id === ME ? this.me : this.figures.get(id);
    if (!target || target.hp <= 0) return;
    target.hp = Math.max(target.hp - damage, 0);
    this.send(C1602, (bytes) => {
      for (const value of [id, target.hp, HEALTH, damage, 0, by, 0]) bytes.writeUint32(value);
      bytes.writeUint8(0).writeUint8(0);
    });
    this.sendHealth(id, target.hp);
    if (target.hp > 0) return;
    const { x, y } = target;
    this.send(C1613, (bytes) =>
      bytes.writeUint32(id).writeUint16(x).writeUint16(y).writeUint16(0).writeUint32(by),
    );
    if (id === ME) return;
    this.after(LIES_MS, () => this.figures.delete(id));
    if (by === ME) this.killed(target as Figure);
  }

  private answer(command: number, bytes: GameByteArray): void {
    if (command === C1500) this.sendOwnData();
    else if (command === C1503) this.step(bytes.readInt16(), bytes.readInt16(), bytes.readByte());
    else if (command === C1505) this.enter(bytes.readInt16(), { x: bytes.readInt16(), y: bytes.readInt16() });
    else if (command === C1508) this.pick(bytes.readUint32());
    else if (command === C1614) this.revive(bytes.readUint8() === 1);
    else if (command === C1605) {
      const skill = bytes.readInt32();
      // The next four bytes are the player's cell, as the client knows it.
      bytes.readInt32();
      this.cast(skill, bytes.readUint32(), { x: bytes.readInt16(), y: bytes.readInt16() });
    }
  }

  /** Sends the player's own data on the new map. */
  private sendOwnData(): void {
    const { x, y, hp, job } = this.me;
    const look = { name: '我', sex: 1, level: 75, clothtid: 1001 };
    const record = { id: ME, x, y, hp, maxhp: HEALTH, job, state: hp > 0 ? 0 : 1, ...look };
    this.send(C1500, (bytes) => bytes.writeUTFString(JSON.stringify([record])));
    this.isEntered = true;
  }

  private step(x: number, y: number, type: number): void {
    const { me } = this;
    this.requests.push({ at: this.now, x, y });
    // A step that was meant for the last map leads too far on the new one.
    const isTooFar = !this.isEntered || ZelMapUtil.getDistance(me, { x, y }) > LONGEST_STEP;
    if (me.hp <= 0 || isTooFar || !this.isFree({ x, y })) {
      this.send(C1504, (bytes) => bytes.writeUint16(me.x).writeUint16(me.y));
      return;
    }
    Object.assign(me, { x, y });
    this.sendMove(ME, x, y, type);
  }

  private cast(skill: number, target: number, at: Cell): void {
    const { me } = this;
    this.casts.push(skill);
    const { cd = 0, range = 1, hurtKind = 0, summomPramas: summons } = ConfigData.ins().Skills[skill] ?? {};
    if (hurtKind !== 0) this.requests.push({ at: this.now, x: me.x, y: me.y, target });
    if (me.hp <= 0) return;
    if ((this.readyAt.get(skill) ?? 0) > this.now + EARLY_MS) this.earlyCasts.push(skill);
    this.readyAt.set(skill, this.now + cd);
    this.send(C1605, (bytes) => {
      bytes.writeUint32(ME).writeUint32(skill).writeUint16(me.x).writeUint16(me.y);
      bytes.writeUint32(target).writeUint16(at.x).writeUint16(at.y).writeUint16(0);
    });
    if (cd > 0) this.send(C1609, (bytes) => bytes.writeUint32(skill).writeInt32(cd));
    if (summons) {
      const entry = JSON.parse(summons).id;
      for (const figure of this.figures.values()) {
        if (figure.entry === entry) this.figures.delete(figure.id);
      }
      this.add(AnimaType.Monster, { x: me.x + 1, y: me.y }, { ownerId: ME, entry });
    } else if (hurtKind === 0) this.heal(500);
    const struck = this.figures.get(target);
    if (hurtKind === 0 || !struck || ZelMapUtil.getDistance(me, struck) > range) return;
    if (skill === CHARGE) this.charge(struck);
    struck.isAngry = struck.isWild;
    this.hurt(target, 100, ME);
  }

  /** Moves the player to his target at once. */
  private charge({ x, y }: Cell): void {
    const { me } = this;
    Object.assign(me, { x: x + Math.sign(me.x - x), y: y + Math.sign(me.y - y) });
    this.send(C1607, (bytes) =>
      bytes.writeUint32(ME).writeUint8(0).writeUint16(me.x).writeUint16(me.y).writeUint32(CHARGE),
    );
  }

  private pick(id: number): void {
    const isThere = this.drops.delete(id);
    this.send(C1508, (bytes) => bytes.writeByte(isThere ? 0 : 1).writeUint32(id));
  }

  /** Moves a monster: angry ones follow and attack the player, and his beasts follow him. */
  private moveMonster(figure: Figure): void {
    const { me, now } = this;
    const { id, x, y, ownerId } = figure;
    const far = ZelMapUtil.getDistance(figure, me);
    if (far > GIVES_UP) figure.isAngry = false;
    if (figure.hp <= 0 || me.hp <= 0 || (ownerId === ME ? far <= 2 : !figure.isAngry)) return;
    if (far > 1) {
      figure.restsUntil = now + STEP_MS;
      figure.x += Math.sign(me.x - x);
      figure.y += Math.sign(me.y - y);
      this.sendMove(id, figure.x, figure.y, MoveType.Walk);
      return;
    }
    figure.restsUntil = now + STRIKE_MS;
    this.send(C1600, (bytes) =>
      bytes.writeUint32(id).writeUint32(0).writeUint8(0).writeUint16(x).writeUint16(y).writeUint16(0),
    );
    this.hurt(ME, 1, id);
  }

  /** Reports the figures and drops that have come into view or have left it. */
  private updateView(): void {
    if (!this.isEntered) return;
    const { known, me, figures, drops } = this;
    const isNear = ({ x, y }: Cell) => Math.abs(x - me.x) <= VIEW.x && Math.abs(y - me.y) <= VIEW.y;
    for (const [id, kind] of known) {
      const figure = figures.get(id) ?? drops.get(id);
      if (figure && isNear(figure)) continue;
      known.delete(id);
      if (kind === AnimaType.ITEM) this.send(C1507, (bytes) => bytes.writeUint32(id));
      else this.send(C1502, (bytes) => bytes.writeUint32(id).writeUint8(kind));
    }
    for (const [id, figure] of figures) {
      if (!known.has(id) && isNear(figure)) this.show(figure);
    }
    for (const [id, at] of drops) {
      if (!known.has(id) && isNear(at)) this.showDrop(id, at);
    }
  }

  private showDrop(id: number, { x, y }: Cell): void {
    this.known.set(id, AnimaType.ITEM);
    this.send(C1506, (bytes) => writeFields(bytes, DROP, { id, itemId: GOLD, x, y, num: 1, tx: x, ty: y }));
  }

  private show({ id, kind, x, y, hp, ownerId, entry = 2002, isBoss = false }: Figure): void {
    const life = { hp, maxhp: HEALTH, level: 10, bosstype: isBoss ? 1 : 0 };
    this.known.set(id, kind);
    this.send(C1501, (bytes) => {
      writeFields(bytes, HEAD, { id, x, y, dir: 4, type: kind });
      if (kind === AnimaType.Player)
        writeFields(bytes, PLAYER, { ...life, name: '路人', clothtid: 1001, job: 1 });
      else writeFields(bytes, MONSTER, { ...life, name: '狼', clothtid: 1, ownerId, entry, movespeed: 450 });
    });
  }

  private empty(scene: number): void {
    this.scene = scene;
    this.figures.clear();
    this.drops.clear();
    this.known.clear();
    this.isEntered = false;
  }

  private sendMove(id: number, x: number, y: number, type: number): void {
    this.send(C1503, (bytes) =>
      bytes.writeUint32(id).writeUint16(x).writeUint16(y).writeByte(type).writeByte(0),
    );
  }

  private sendHealth(id: number, hp: number, kind = 0): void {
    this.send(C1612, (bytes) => {
      for (const value of [id, hp, 100, HEALTH, 100, 0, 0, kind]) bytes.writeUint32(value);
    });
  }

  private sendStates(paralyses: number): void {
    this.send(C1611, (bytes) => bytes.writeUint32(ME).writeUint32(paralyses > 0 ? PARALYSED : 0));
  }

  private send(command: Commands, write: (bytes: GameByteArray) => unknown): void {
    const bytes = new GameByteArray();
    write(bytes);
    this.schedule(this.answersUnderWay, () =>
      receive(command, (payload) => payload.writeArrayBuffer(bytes.buffer)),
    );
  }

  /** Adds a message that arrives after the usual delay, but not before those that were sent earlier. */
  private schedule(queue: Message[], run: () => void): void {
    const at = Math.max(this.now + this.dice.between(...this.lag), queue.at(-1)?.at ?? 0);
    queue.push({ at, run });
  }
}
