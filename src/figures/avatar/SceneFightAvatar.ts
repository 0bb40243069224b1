import { hasBit } from '../../core/bits';
import { ConfigData } from '../../core/ConfigData';
import { SKillStateEnum } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { MovieUIType, RenderType, StateInputType } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import type { BuffRow } from '../../model/skill/buffRows';
import { around } from '../around';
import { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarFilters } from '../parts/AvatarFilters';
import { PartEnum } from '../parts/AvatarParts';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import type { SceneMonsterPro, ScenePlayerPro } from '../records';
import { type ActionFuncs, SceneAvatar } from './SceneAvatar';
import { StateInput } from './StateInput';

const { noAttack, noRun, noWalk, silence, dizziness, morphology, tieup, guide, flashAttack, mabi } =
  SKillStateEnum;
/** The skill states that the client uses. It ignores all others that the server sends. */
const TRACKED = [noAttack, noRun, noWalk, silence, dizziness, morphology, tieup, guide, flashAttack, mabi];
/** The states in which a fighter can't move. */
const HOLDING = [noRun, noWalk, dizziness, tieup, flashAttack, mabi];

/** Colours of buffs, the most important first. Only one of them is shown at a time. */
const BUFF_SORT_COLOR = [2, 3, 1, 4];
/** Colour of the buffs that slow a fighter down. */
const SLOWED = 3;
/** Buffs that give a player another shape. */
const CHIYOUBUFF = [3011, 3012, 3013, 3014, 3015];
/** Start of the name of a buff's effect; the effect's id follows. The name is used to find the effect again. */
const BUFFEFFKEY = 'buffEff';

/** Filters for the colours of buffs. */
const TINTS = {
  1: 'FILTER_GREEN',
  2: 'FILTER_MABI',
  3: 'FILTER_BLUE',
  4: 'FILTER_GOLD',
} as const;

const rowOf = (buff: number): BuffRow | undefined => ConfigData.ins().Buff[buff];

/**
 * Base of the figures that fight: players and monsters. Shows their weapons and buffs, and knows their skill
 * states.
 */
export class SceneFightAvatar extends SceneAvatar {
  declare info: ScenePlayerPro | SceneMonsterPro | null;
  /** 1 during a dash, 2 during a charge, 0 otherwise. */
  dashStep = 0;

  private readonly skillStates = new Set<SKillStateEnum>();
  /** Ids of the buffs that are shown on the figure. */
  private showBuffs: number[] = [];
  /** The colour that a buff gives the body; null for none. */
  private bodyFilter: (typeof AvatarFilters)[(typeof TINTS)[1]] | null = null;

  override playAction(
    type = StateInputType.idle,
    direction: number = -1,
    repeat = true,
    callback: (() => void) | null = null,
    mustPlay = false,
  ): boolean {
    if (this.isMabi() && type !== StateInputType.dead) return false;
    if (!super.playAction(type, direction, repeat, callback, mustPlay)) return false;
    this.setWeapon();
    this.setShield();
    return true;
  }

  /** A hit doesn't change the pose of a paralysed figure. */
  override playState(request: StateInput): void {
    if (request.type === StateInputType.stuck && this.isMabi()) request.recycle();
    else super.playState(request);
  }

  override setInfo(record: ScenePlayerPro | SceneMonsterPro): void {
    super.setInfo(record);
    this.updateBuffList();
  }

  override updateHead(): boolean {
    const { info } = this;
    if (!super.updateHead() || !info) return false;
    this.updateHp(info.hp, info.maxhp);
    return true;
  }

  override onMoveDone(): void {
    super.onMoveDone();
    if (!this.isMe()) this.dashStep = 0;
  }

  override updateState(state: number): void {
    super.updateState(state);
    if (this.isDead()) this.clearSkillState();
  }

  /** Removes the light of the pointer. The target keeps it. */
  override mouseOut(): void {
    if (!this.isLockedTarget()) super.mouseOut();
  }

  override isMoving(): boolean {
    const input = this.getStateInput();
    return input === StateInputType.walk || input === StateInputType.run;
  }

  isFighting(): boolean {
    const input = this.getStateInput();
    return input === StateInputType.attack || input === StateInputType.magic;
  }

  /** Whether the fighter is neither dead nor stunned. */
  canAttack(): boolean {
    return this.state === 0;
  }

  /** Whether a buff slows the fighter down. */
  override isSlow(): boolean {
    return this.buffRows().some(({ color }) => color === SLOWED);
  }

  /** Whether the fighter is the own player's target, which has a ring under its feet. */
  protected isLockedTarget(): boolean {
    return SceneAvatar.lockEff.parent === this;
  }

  /** Lays the ring of the own player's target under its feet. */
  protected showRing(effect: number): void {
    const ring = SceneAvatar.lockEff;
    ring.moveTo();
    this.addChildAt(ring, 0);
    ring.play(effect, MovieUIType.SceneEff, true);
  }

  setWeapon(): void {
    const { info } = this;
    const key = info && info.swordid > 0 && `${info.swordid}/${info.getWeaponResNameInScene()}`;
    this.showPart(PartEnum.WEAPON, key && AvatarResUtil.ins().getWeaponJsonUrl(key, RenderType.weapon));
  }

  setShield(): void {
    const { info } = this;
    const key = info && info.shieldid > 0 && `${info.shieldid}/${info.getShieldResNameInScene()}`;
    this.showPart(PartEnum.SHIELD, key && AvatarResUtil.ins().getShieldidJsonUrl(key, RenderType.shield));
  }

  changeWeapon(id: number): void {
    if (this.info) this.info.swordid = id;
    this.setWeapon();
  }

  changeShield(id: number): void {
    if (this.info) this.info.shieldid = id;
    this.setShield();
  }

  updateName(name: string): void {
    if (!this.info) return;
    this.info.name = name;
    this.bar?.updateName(name);
  }

  /** Shows the new health. If `maxhp` is 0, the last maximum stays. */
  updateHp(hp = 0, maxhp = 0): void {
    const { info } = this;
    if (info) {
      info.hp = hp;
      if (maxhp !== 0) info.maxhp = maxhp;
    }
    (this.bar as { updateHp?(hp: number, maxhp: number): void } | null)?.updateHp?.(hp, maxhp);
  }

  updateMp(_mp: number): void {}

  /** Puts the fighter on a cell at once, because a skill has pushed or pulled it there. */
  forceMoveTo(x: number, y: number): void {
    this.stopTween();
    this.logicPos.x = x;
    this.logicPos.y = y;
    const place = ZelMapUtil.toLocalByXY(x, y);
    this.position.set(place.x, place.y);
    // Calls the method of the base class, because the one of this class would end a dash.
    SceneAvatar.prototype.onMoveDone.call(this);
  }

  /** Stores all skill states, such as silenced or paralysed. Each bit is a `SKillStateEnum`. */
  setSkillState(bits: number): void {
    const wasParalysed = this.isMabi();
    for (const state of TRACKED) {
      const on = hasBit(bits, state);
      if (state === morphology && on !== this.skillStates.has(state)) this.tellMorphology(on);
      if (on) this.skillStates.add(state);
      else this.skillStates.delete(state);
    }
    if (this.isMabi() !== wasParalysed && !this.isDead()) this.onParalysis();
  }

  /** The figure freezes when it is paralysed. Afterwards its action goes on, unless it has ended meanwhile. */
  private onParalysis(): void {
    const { parts } = this;
    if (this.isMabi()) parts.stop();
    else if (this.current === StateInputType.idle) this.playAction();
    else parts.play(parts.isRepeat);
  }

  /** A sprite sheet that has loaded too late doesn't let a paralysed figure move. */
  protected override onBodyShown(): void {
    super.onBodyShown();
    if (this.isMabi() && !this.isDead()) this.parts.stop();
  }

  clearSkillState(): void {
    if (this.isMorphology()) this.tellMorphology(false);
    this.skillStates.clear();
  }

  /** Whether a skill state keeps the fighter from moving. */
  notMoveInStates(): boolean {
    return HOLDING.some((state) => this.skillStates.has(state));
  }

  /** Whether the fighter can't use skills. */
  isSilence(): boolean {
    return this.skillStates.has(silence);
  }

  /** Whether the fighter is paralysed. */
  isMabi(): boolean {
    return this.skillStates.has(mabi);
  }

  nothingDo(): boolean {
    return this.skillStates.has(flashAttack);
  }

  isGuide(): boolean {
    return this.skillStates.has(guide);
  }

  /** Whether the fighter has another shape. */
  isMorphology(): boolean {
    return this.skillStates.has(morphology);
  }

  handBuff(id: number, left: number, on: boolean): void {
    this.setBuff(id, left, on);
  }

  /**
   * Shows or hides the colour and effect of a buff. With `clearing`, no other buff's colour takes the place
   * of a hidden one.
   */
  setBuff(id: number, _left: number, on: boolean, clearing = false): void {
    const row = rowOf(id);
    if (!row) return;
    this.showBuff(row, on);
    if (!on) around.buffOver(this.id, id);
    if (!row.color && !row.effect) return;
    if (on) {
      if (!this.showBuffs.includes(id)) this.showBuffs.push(id);
      return;
    }
    if (this.isMe()) Observer.ins().notify(MyselfEvent.MY_BUFF_REMOVE, [id]);
    this.showBuffs = this.showBuffs.filter((shown) => shown !== id);
    if (!clearing && row.color) this.restoreTint();
  }

  /** Shows the buffs that the fighter's data lists, and hides all others. */
  updateBuffList(): void {
    const shown = [...this.showBuffs];
    const buffs = this.info?.buffList ?? [];
    for (const id of shown) {
      if (!buffs.some(([buff]) => buff === id)) this.setBuff(id, 0, false);
    }
    for (const [id, left] of buffs) {
      if (!shown.includes(id)) this.setBuff(id, left, true);
    }
  }

  clearBuffs(): void {
    for (const id of [...this.showBuffs]) this.setBuff(id, 0, false, true);
    this.showBuffs = [];
  }

  hasBuffByEntry(entry: number): boolean {
    return entry !== 0 && this.buffRows().some((row) => row.entry === entry);
  }

  /**
   * Colours the body. Weapon, shield and hat keep their colours. Of several buffs, the most important one
   * decides.
   */
  showBuffFilter(on: boolean, color: number): void {
    const { parts } = this;
    if (!on || this.isDead()) {
      parts.body.filters = [];
      this.bodyFilter = null;
      parts.play(parts.isRepeat);
      return;
    }
    const rows = this.buffRows();
    const mostImportant = BUFF_SORT_COLOR.find((candidate) => rows.some((row) => row.color === candidate));
    const isOnlyBuff = rows.length <= 1;
    this.bodyFilter = this.getFilterByColor(isOnlyBuff ? color : (mostImportant ?? color));
    parts.body.filters = this.bodyFilter ?? [];
    if (this.isMabi()) parts.stop();
  }

  showBuffEff(on: boolean, effect: number): void {
    const name = BUFFEFFKEY + effect;
    const shown = this.mainBody.children.find((child) => child.name === name);
    if (!on || this.isDead()) {
      if (shown instanceof UIMovie) shown.recycle();
      return;
    }
    const movie = shown instanceof UIMovie ? shown : PoolAnimation.createUIMovie();
    movie.name = name;
    this.mainBody.addChild(movie);
    movie.play(effect, MovieUIType.Buff, true);
  }

  getFilterByColor(color: number): typeof this.bodyFilter {
    return color in TINTS ? AvatarFilters[TINTS[color as keyof typeof TINTS]] : null;
  }

  /** Shows or removes the other shape that a buff gives a player. Monsters have none. */
  showMorphologyAV(_on: boolean, _row: BuffRow): void {}

  override recycle(): void {
    this.clearSkillState();
    this.clearBuffs();
    this.parts.body.filters = [];
    this.bodyFilter = null;
    this.dashStep = 0;
    super.recycle();
  }

  protected override setActOverCall(): ActionFuncs {
    const stand = () => this.handState(StateInput.create());
    // After these actions the figure stands still.
    return {
      [StateInputType.stuck]: stand,
      [StateInputType.attack]: stand,
      [StateInputType.magic]: stand,
    };
  }

  private buffRows(): BuffRow[] {
    const rows = (this.info?.buffList ?? []).map(([id]) => rowOf(id));
    return rows.filter((row): row is BuffRow => row !== undefined);
  }

  private showBuff(row: BuffRow, on: boolean): void {
    if (row.color) this.showBuffFilter(on, row.color);
    if (row.effect) this.showBuffEff(on, row.effect);
    if (CHIYOUBUFF.includes(row.id)) this.showMorphologyAV(on, row);
  }

  /** A buff's colour was removed: shows the colour of the next one. */
  private restoreTint(): void {
    const rows = this.showBuffs.map(rowOf);
    for (const color of BUFF_SORT_COLOR) {
      const row = rows.find((buff) => buff?.color === color);
      if (!row) continue;
      this.showBuff(row, true);
      return;
    }
  }

  private tellMorphology(on: boolean): void {
    if (this.isMe()) Observer.ins().notify(MyselfEvent.MORPHOLOGYCHANGE, [on]);
  }
}
