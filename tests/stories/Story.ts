import { vi } from 'vitest';
import { EnumPlayerAction, JobEnum } from '../../src/core/enums';
import { GConst } from '../../src/core/GConst';
import { Clock, Stage } from '../../src/engine';
import { Pointer } from '../../src/engine/Pointer';
import type { Cell } from '../../src/grid/AStar';
import { ZelAstar } from '../../src/grid/ZelAstar';
import { ZelMapUtil } from '../../src/grid/ZelMapUtil';
import { PrivilegeCardModel } from '../../src/model/role/PrivilegeCardModel';
import { RoleModel } from '../../src/model/role/RoleModel';
import { SettingModel } from '../../src/model/settings/SettingModel';
import { SettingVO } from '../../src/model/settings/SettingVO';
import { SkillModel } from '../../src/model/skill/SkillModel';
import { ActMyseflManager } from '../../src/play/actions/ActMyseflManager';
import { OnHookManager } from '../../src/play/auto/OnHookManager';
import { NewSkillManager } from '../../src/play/skill/NewSkillManager';
import { TargetSelectManager } from '../../src/play/target/TargetSelectManager';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { lead } from '../../src/world/lead';
import { CURE, openClient } from './client';
import { Dice } from './Dice';
import { PlayerInput, type Spot } from './PlayerInput';
import { type Figure, HEALTH, ME, MEADOW, MIDDLE, type Request, TestServer, WOOD } from './TestServer';

/** Milliseconds between two frames. */
const FRAME_MS = 16;
/**
 * A figure that runs this long without moving is a fault. Between two steps, and until a quick answer of the server,
 * it may run on the spot.
 */
const ON_THE_SPOT_MS = 700;
/** Pixels above the ground at which a figure is clicked. */
const BODY = 40;
/** Pixels above the ground at which the name of a drop is clicked. */
const NAME = 4;

/** Skills that the player has learned, by job. The first one is his plain attack. */
const SKILLS: Record<number, readonly number[]> = {
  [JobEnum.Warrior]: [101, 111, 121, 131, 161, 191],
  [JobEnum.Master]: [201, 211, 221, 261, 231],
  [JobEnum.Taoist]: [301, 311, 321, 331, 351],
};

/** A cell as text. */
export const format = ({ x, y }: Readonly<Cell>): string => `${x}/${y}`;

let server: TestServer;

/** Opens the client, and plays an empty story, so that all others begin in the same state. */
export async function begin(tables: Record<string, object>): Promise<void> {
  openClient(tables, () => server);
  const first = new Story(0);
  await first.open();
  await first.close();
}

/** One story of the player. With the same seed, the same things happen each time, whatever the client does. */
export class Story {
  readonly dice: Dice;
  readonly server: TestServer;
  readonly input = new PlayerInput((ms) => this.wait(ms));
  readonly job: JobEnum;
  /** Whether the player attacks again and again after one click; otherwise he attacks once for each click. */
  readonly attacksOn: boolean;
  /** Whether the player has the card that lets drops fly to him. */
  readonly hasCard: boolean;
  /** The text of the story, line by line. */
  readonly lines: string[] = [];
  /** Whether the player's figure has run without moving. */
  ranOnTheSpot = false;
  /** Where the figure was in the last frame. */
  private place = '';
  /** When the figure has last moved or stood still. */
  private stoodAt = 0;

  constructor(seed: number) {
    this.dice = new Dice(seed);
    this.server = server = new TestServer(new Dice(-seed));
    vi.spyOn(Math, 'random').mockImplementation(new Dice(-seed).roll);
    this.job = this.dice.pick([JobEnum.Warrior, JobEnum.Master, JobEnum.Taoist]);
    this.attacksOn = this.dice.chance(0.6);
    this.hasCard = this.dice.chance(0.3);
    vi.spyOn(PrivilegeCardModel.ins(), 'checkAutoPick').mockReturnValue(this.hasCard);
  }

  /** Adds a line to the text of the story. */
  tell(text: string): void {
    this.lines.push(`${(this.now / 1000).toFixed(2)} s: ${text}`);
  }

  releaseAll(): void {
    this.tell('He releases everything.');
    this.input.releaseAll();
  }

  get now(): number {
    return this.server.now;
  }

  /** Lets the server and the client run for some time. */
  async wait(ms: number): Promise<void> {
    for (let left = ms; left > 0; left -= FRAME_MS) {
      this.server.pass(FRAME_MS);
      Clock.step(FRAME_MS);
      // Runs the tasks that wait for the end of the frame.
      await null;
      this.checkRunning();
    }
  }

  /** Brings the player to his first map. */
  async open(): Promise<void> {
    const { dice, job, attacksOn } = this;
    const scene = dice.pick([MEADOW, WOOD]);
    const card = this.hasCard ? ' with the month card' : '';
    const habit = attacksOn ? '' : '; one click is one stroke';
    this.tell(`A ${JobEnum[job]}${card} comes to a ${scene === WOOD ? 'wood' : 'meadow'}${habit}.`);
    this.server.me.job = GConst.MYJOB = job;
    this.server.home.scene = dice.pick([MEADOW, WOOD]);
    const life = { hp: HEALTH, maxhp: HEALTH, mp: 100, maxmp: 100 };
    Object.assign(RoleModel.ins().info, { id: ME, job, level: 75, movespeed: 450, ...life });
    const settings = SettingModel.ins();
    settings.hasHangupData = true;
    const noScrolls = { hpAutoBack: false, hpAutoTrans: false };
    Object.assign(settings.data, new SettingVO(), { continueAttack: attacksOn, ...noScrolls });
    this.learn(SKILLS[job]);
    OnHookManager.ins().checkCanHook();
    this.server.enter(scene, MIDDLE);
    await this.wait(800);
  }

  /** Ends all actions of the player, so that the next story begins in the same state. */
  async close(): Promise<void> {
    const { server } = this;
    this.input.releaseAll();
    server.lag = [0, 0];
    server.revive(true);
    server.heal(HEALTH);
    server.figures.clear();
    this.learn([]);
    // After a revival, an automatic fight may resume a second later.
    await this.wait(1200);
    OnHookManager.ins().stop();
    ActMyseflManager.ins().executeAction(EnumPlayerAction.EXECUTE_ACTION_CLEAR);
    // The clock jumps by a minute, as if the page had slept: then all cooldowns and waits are over.
    Reflect.apply(Reflect.get(Clock, 'run'), Clock, [60_000]);
    await this.wait(500);
    vi.mocked(Math.random).mockRestore();
  }

  /** The player's cell, or the one that he reaches with the present step. */
  get cell(): Readonly<Cell> {
    const { x, y } = BaseSceneManager.myPlayer.logicPos;
    return { x, y };
  }

  /** Whether the player walks or fights automatically. */
  get isAutomatic(): boolean {
    return lead.isAutoDoding || lead.type !== null;
  }

  get target(): Figure | undefined {
    return this.server.figures.get(TargetSelectManager.ins().getLockObj()?.id ?? 0);
  }

  /** The player's requests to the server since a time. */
  since(time: number): Request[] {
    return this.server.requests.filter(({ at }) => at > time);
  }

  /** The place of a cell on the stage, or a place some pixels above it. */
  spotOf({ x, y }: Readonly<Cell>, above = 0): Spot {
    const at = ZelMapUtil.toLocalByXY(x, y);
    const spot = BaseSceneManager.assets.toStage(at.x, at.y - above);
    return [spot.x, spot.y];
  }

  bodyOf = (figure: Readonly<Cell>): Spot => this.spotOf(figure, BODY);
  nameOf = (drop: Readonly<Cell>): Spot => this.spotOf(drop, NAME);

  /** Whether a click at a place hits the object with that id; 0 for the ground. */
  isOn(spot: Spot, id = 0): boolean {
    this.input.point(spot);
    const under = TargetSelectManager.ins().checkObjUnserMouse()?.id ?? 0;
    return Pointer.nodeAt(...spot) === Stage.root && under === id;
  }

  /** Returns a free cell near the player. */
  findCell(most = 5): Cell {
    const { dice, cell } = this;
    const at = { x: cell.x + dice.between(-most, most), y: cell.y + dice.between(-most, most) };
    return format(at) !== format(cell) && !ZelAstar.isBlock(at) ? at : this.findCell(most);
  }

  /** Returns a cell near the player where a click hits the ground. */
  findGround(): Cell {
    const at = this.findCell();
    return this.isOn(this.spotOf(at)) ? at : this.findGround();
  }

  private learn(skills: readonly number[]): void {
    const { learned, plans } = SkillModel.ins();
    learned.resetSkillList();
    learned.setSkillServerData({ list: skills.map((id) => ({ id, intensify: 0, level: 1 })) });
    learned.resetHeroSkill();
    if (skills.length > 0) learned.upHeroSkill({ id: CURE, level: 1, train: -1 });
    plans.skillSetDic = { 1: skills.slice(1) };
    NewSkillManager.ins().onChangeJob(this.job);
  }

  /** Notes whether the figure runs without moving. */
  private checkRunning(): void {
    const me = BaseSceneManager.myPlayer;
    const place = format(me);
    if (!me.isMoving() || place !== this.place) this.stoodAt = this.now;
    this.place = place;
    const stands = this.now - this.stoodAt;
    if (stands <= ON_THE_SPOT_MS || stands > ON_THE_SPOT_MS + FRAME_MS) return;
    this.tell('He runs on the spot.');
    this.ranOnTheSpot = true;
  }
}
