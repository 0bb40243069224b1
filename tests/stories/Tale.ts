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
import { Hands, type Spot } from './Hands';
import { type Asked, HEALTH, ME, MEADOW, MIDDLE, type Other, Realm, WOOD } from './Realm';

const FRAME_MS = 16;
/** Longer than from one step to the next, and than a quick answer takes. */
const ON_THE_SPOT_MS = 700;
/** Pixels above the ground where somebody is clicked, and the name of a thing. */
const [WAIST, NAME] = [40, 4];

/** What each job has learned; the first is its plain attack. */
const SKILLS: Record<number, readonly number[]> = {
  [JobEnum.Warrior]: [101, 111, 121, 131, 161, 191],
  [JobEnum.Master]: [201, 211, 221, 261, 231],
  [JobEnum.Taoist]: [301, 311, 321, 331, 351],
};

export const say = ({ x, y }: Readonly<Cell>): string => `${x}/${y}`;

let realm: Realm;

/** Opens the client. What it does only once it has done before the first story: all of them begin alike. */
export async function begin(tables: Record<string, object>): Promise<void> {
  openClient(tables, () => realm);
  const first = new Tale(0);
  await first.open();
  await first.close();
}

/** One story of the player. A seed tells it the same each time, whatever the client makes of it. */
export class Tale {
  readonly dice: Dice;
  readonly realm: Realm;
  readonly hands = new Hands((ms) => this.wait(ms));
  readonly job: JobEnum;
  /** He strikes on at whom he has struck; else one click is one stroke. */
  readonly goesOn: boolean;
  /** What falls flies to him. */
  readonly hasCard: boolean;
  /** The story so far, in words. */
  readonly told: string[] = [];
  /** He has run without coming from the spot. */
  isOnTheSpot = false;
  private place = '';
  private stoodAt = 0;

  constructor(seed: number) {
    this.dice = new Dice(seed);
    this.realm = realm = new Realm(new Dice(-seed));
    vi.spyOn(Math, 'random').mockImplementation(new Dice(-seed).roll);
    this.job = this.dice.pick([JobEnum.Warrior, JobEnum.Master, JobEnum.Taoist]);
    this.goesOn = this.dice.chance(0.6);
    this.hasCard = this.dice.chance(0.3);
    vi.spyOn(PrivilegeCardModel.ins(), 'checkAutoPick').mockReturnValue(this.hasCard);
  }

  tell(text: string): void {
    this.told.push(`${(this.now / 1000).toFixed(2)} s: ${text}`);
  }

  letGo(): void {
    this.tell('He lets go.');
    this.hands.letGo();
  }

  get now(): number {
    return this.realm.now;
  }

  async wait(ms: number): Promise<void> {
    for (let left = ms; left > 0; left -= FRAME_MS) {
      this.realm.pass(FRAME_MS);
      Clock.step(FRAME_MS);
      // What was put off to the end of the frame.
      await null;
      this.watchFeet();
    }
  }

  /** The player comes to his first map. */
  async open(): Promise<void> {
    const { dice, job, goesOn } = this;
    const scene = dice.pick([MEADOW, WOOD]);
    const card = this.hasCard ? ' with the month card' : '';
    const habit = goesOn ? '' : '; one click is one stroke';
    this.tell(`A ${JobEnum[job]}${card} comes to a ${scene === WOOD ? 'wood' : 'meadow'}${habit}.`);
    this.realm.me.job = GConst.MYJOB = job;
    this.realm.home.scene = dice.pick([MEADOW, WOOD]);
    const life = { hp: HEALTH, maxhp: HEALTH, mp: 100, maxmp: 100 };
    Object.assign(RoleModel.ins().info, { id: ME, job, level: 75, movespeed: 450, ...life });
    const settings = SettingModel.ins();
    settings.hasHangupData = true;
    const noScrolls = { hpAutoBack: false, hpAutoTrans: false };
    Object.assign(settings.data, new SettingVO(), { continueAttack: goesOn, ...noScrolls });
    this.learn(SKILLS[job]);
    OnHookManager.ins().checkCanHook();
    this.realm.enter(scene, MIDDLE);
    await this.wait(800);
  }

  /** Nothing is held any more, and nothing goes on: the next story begins afresh. */
  async close(): Promise<void> {
    const { realm } = this;
    this.hands.letGo();
    realm.lag = [0, 0];
    realm.revive(true);
    realm.heal(HEALTH);
    realm.others.clear();
    this.learn([]);
    // Whoever comes to life may go on hunting a second later.
    await this.wait(1200);
    OnHookManager.ins().stop();
    ActMyseflManager.ins().executeAction(EnumPlayerAction.EXECUTE_ACTION_CLEAR);
    // The page sleeps for a minute: nothing cools down any more, and nobody waits for anything.
    Reflect.apply(Reflect.get(Clock, 'run'), Clock, [60_000]);
    await this.wait(500);
    vi.mocked(Math.random).mockRestore();
  }

  // What the player sees

  /** Where he stands, or goes with this step. */
  get cell(): Readonly<Cell> {
    const { x, y } = BaseSceneManager.myPlayer.logicPos;
    return { x, y };
  }

  /** A path or a hunt leads him by itself. */
  get isLed(): boolean {
    return lead.isAutoDoding || lead.type !== null;
  }

  get target(): Other | undefined {
    return this.realm.others.get(TargetSelectManager.ins().getLockObj()?.id ?? 0);
  }

  /** What he has asked for since then. */
  since(time: number): Asked[] {
    return this.realm.asked.filter(({ at }) => at > time);
  }

  /** The ground of a cell, or something above it. */
  spotOf({ x, y }: Readonly<Cell>, above = 0): Spot {
    const at = ZelMapUtil.toLocalByXY(x, y);
    const spot = BaseSceneManager.assets.toStage(at.x, at.y - above);
    return [spot.x, spot.y];
  }

  waistOf = (one: Readonly<Cell>): Spot => this.spotOf(one, WAIST);
  nameOf = (drop: Readonly<Cell>): Spot => this.spotOf(drop, NAME);

  /** Whether a click there is for that one; without one, for the ground. */
  isOn(spot: Spot, id = 0): boolean {
    this.hands.point(spot);
    const under = TargetSelectManager.ins().checkObjUnserMouse()?.id ?? 0;
    return Pointer.nodeAt(...spot) === Stage.root && under === id;
  }

  /** A free cell around the player. */
  findCell(most = 5): Cell {
    const { dice, cell } = this;
    const at = { x: cell.x + dice.between(-most, most), y: cell.y + dice.between(-most, most) };
    return say(at) !== say(cell) && !ZelAstar.isBlock(at) ? at : this.findCell(most);
  }

  /** One where a click is for the ground. */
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

  private watchFeet(): void {
    const { myPlayer: me } = BaseSceneManager;
    const place = say(me);
    if (!me.isMoving() || place !== this.place) this.stoodAt = this.now;
    this.place = place;
    const stands = this.now - this.stoodAt;
    if (stands <= ON_THE_SPOT_MS || stands > ON_THE_SPOT_MS + FRAME_MS) return;
    this.tell('He runs on the spot.');
    this.isOnTheSpot = true;
  }
}
