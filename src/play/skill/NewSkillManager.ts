import { BaseClass } from '../../core/BaseClass';
import { EnumPlayerAction, SkillGroupEnum, SkillLockType } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import type { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import type { Cell } from '../../grid/AStar';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { LSkill } from '../../model/skill/LSkill';
import { SkillCooldowns } from '../../model/skill/SkillCooldowns';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { sharedPause } from '../../model/skill/sharedPause';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { AutoSkills } from './AutoSkills';
import { choosers, type SkillChooser } from './jobs/choosers';
import { aim, isForFriends } from './skillAim';

const { EXECUTE_ACTION_ATTACK_SKILL } = EnumPlayerAction;
const { WarriorCiSha, WarriorIceMoon, TaoistCallTiger, TaoistCallTherion, HeroMumboAngry } = SkillGroupEnum;

/** The warrior's attacks: they are struck on and on, not cast. */
const SWITCHED: readonly number[] = [WarriorCiSha, WarriorIceMoon];
/** A skill that was clicked too early is kept this long. */
const PRE_USE_MS = 1500;
const TIP_MS = 40;

/** A skill that holds the own player still. */
interface HoldingSkill {
  /** The player is free, and does nothing yet. */
  reset(): void;
  onMapLoading(): void;
}

/** The one place where the own player's casts are checked and become actions. */
export class NewSkillManager extends BaseClass {
  readonly model = SkillModel.ins();
  /** The skill that an attack goes on with. */
  continueSkill = 0;
  /** While it is set, the player neither moves nor attacks. */
  currSpeciaSkill: HoldingSkill | null = null;

  private readonly cooldowns = new SkillCooldowns();
  private readonly auto = new AutoSkills(this);
  private chooser: SkillChooser | null = null;
  private preUsed: ExeActionInfo | null = null;
  private waiting = 0;

  constructor() {
    super();
    TargetSelectManager.fighterClicked.add(({ logicPos }) => this.checkUseActSkill(logicPos));
    Observer.ins().register(SceneObjEvent.OWN_BEAST, this, this.setSkillMonster);
  }

  /** Chooses skills as the own job does. */
  get jobMGR(): SkillChooser {
    return this.chooser ?? chooserOf(RoleModel.ins().info.job);
  }

  /** A clicked skill whose turn comes with the end of the current cast. */
  get preUseSkillInfo(): ExeActionInfo | null {
    return this.preUsed;
  }

  set preUseSkillInfo(record: ExeActionInfo | null) {
    if (record && this.preUsed !== record) this.preUsed?.recyle();
    this.preUsed = record;
    if (record) TimerManager.once(PRE_USE_MS, this, this.dropPreUsed);
    else TimerManager.clear(this, this.dropPreUsed);
  }

  /** The skill that waits for a place on the ground; 0 for none. */
  get activeSkill(): number {
    return this.waiting;
  }

  set activeSkill(skill: number) {
    if (skill === this.waiting || this.isCanChangSwitchSkill(skill)) return;
    this.waiting = skill;
    Observer.ins().notify(SkillEvent.ACT_SKILL_CHANGE);
  }

  /** The own player stands on a map that has loaded. */
  start(): void {
    Observer.ins().register(SkillEvent.SKILL_DATA_SERVER, this, this.startCD);
    this.auto.start();
  }

  /** A map begins to load. */
  reset(): void {
    this.auto.reset();
    this.preUseSkillInfo = null;
    this.continueSkill = 0;
    this.currSpeciaSkill?.onMapLoading();
    this.currSpeciaSkill = null;
    this.jobMGR.reset();
  }

  onChangeJob(job: number): void {
    this.jobMGR.reset();
    this.chooser = chooserOf(job);
    this.activeSkill = this.continueSkill = 0;
    this.preUseSkillInfo = null;
    this.auto.reset();
    this.auto.start();
  }

  // Casting

  /** Casts a skill that the player wants: from a slot that was clicked (1) or by itself (0). */
  useSkill(id: number, fromSlot = 0): void {
    const { jobMGR } = this;
    if (id < 1) return;
    const isClick = fromSlot > 0;
    // Whom a companion heals in another form strikes nobody for it.
    const skill = (isClick && this.getMorphologySkill()) || id;
    const record = this.model.records.getSkill(skill);
    if (isClick && record?.cfgInfo.isContinue === 1) this.continueSkill = skill;
    if (jobMGR.handGeneralAttack(skill)) return;
    const isAimed = !isClick || jobMGR.handDoSkill(skill);
    if (isClick) {
      const isWaiting = this.activeSkill === skill;
      const needsPlace = record?.isl === SkillLockType.Active;
      this.activeSkill = needsPlace && !isWaiting ? skill : 0;
      if (isWaiting || needsPlace) return;
    }
    const mayCast = isAimed && (isClick || !jobMGR.isWasted(skill)) && this.canUse(skill, isClick);
    if (!mayCast && this.activeSkill !== skill) return;
    // What hurts nobody is done on the side, in an automatic fight too.
    if (isClick && record && !isForFriends(record)) {
      lead.stop.run();
      lead.begun.run(false);
    }
    this.doSkill(skill);
  }

  doSkill(skill: number, show = true): void {
    const record = this.createAction(skill, show);
    if (!record) return;
    ActMyseflManager.ins().execute(record);
    Observer.ins().notify(MyselfEvent.SKILL_RELEASE_SKILL, [skill]);
  }

  /** The action of a cast; none without the target that the skill needs. */
  createAction(skill: number, show = true, aimByLock = true): ExeActionInfo | null {
    const record = this.model.records.getSkill(skill);
    if (!record) {
      Logger.error('NewSkillManager.createAction: 没有skillid');
      return null;
    }
    const found = aim(record, aimByLock);
    if (typeof found === 'string') {
      if (show) TimerManager.once(TIP_MS, this, this.tip, [found]);
      return null;
    }
    const { x, y } = found.cell;
    const scene = GConst.curSceneId;
    return ActMyseflManager.ins().createAction(EXECUTE_ACTION_ATTACK_SKILL, scene, x, y, found.id, skill);
  }

  /** Casts the skill that waits for a place; false when none does. */
  checkUseActSkill(cell: Readonly<Cell> | null = null): boolean {
    const { activeSkill } = this;
    if (!activeSkill) return false;
    if (lead.isRunning) {
      this.preUseSkillInfo = this.createAction(activeSkill, true, false);
      return true;
    }
    const { x, y } = cell ?? freePlace(BaseSceneManager.assets.getMouseLogicPos());
    const scene = GConst.curSceneId;
    ActMyseflManager.ins().executeAction(EXECUTE_ACTION_ATTACK_SKILL, scene, x, y, 0, activeSkill);
    return true;
  }

  canUse(skill: number, show = false): boolean {
    const refusal = this.findRefusal(skill);
    if (refusal && show) notices.tip(refusal);
    return refusal === '';
  }

  /** Whether a skill is ready, or will be before the next cast. */
  canPreUse(skill: number, show = false): boolean {
    const record = this.model.learned.hasSkill(skill) ? this.model.records.getSkill(skill) : undefined;
    if (!record) return false;
    let refusal = '';
    if (record.remainTime > sharedPause()) refusal = '技能时间还未冷却';
    else if (record.remainTime === 0 && lacksMp(record.getCostMp())) refusal = 'mp不足';
    if (refusal && show) notices.tip(refusal);
    return refusal === '';
  }

  usePreSkill(): ExeActionInfo | null {
    const { preUseSkillInfo } = this;
    return preUseSkillInfo && this.canUse(preUseSkillInfo.skillId) ? preUseSkillInfo : null;
  }

  clearPreSkillBYId(skill: number): void {
    if (this.preUseSkillInfo?.skillId === skill) this.preUseSkillInfo = null;
  }

  clearContinueSkillBYId(skill: number): void {
    if (this.continueSkill === skill) this.continueSkill = 0;
  }

  // Which skill

  /** What every slot casts while the own player has another form; 0 otherwise. */
  getMorphologySkill(): number {
    return BaseSceneManager.myPlayer?.isMorphology()
      ? this.model.learned.getSkillIdByGroup(HeroMumboAngry)
      : 0;
  }

  isCanChangSwitchSkill(skill: number): boolean {
    return !this.isSkillByGroupId(this.model.records.getSkillGroup(skill) ?? 0);
  }

  isSkillByGroupId(group: number): boolean {
    return !SWITCHED.includes(group);
  }

  /** Whether the player lets automatic fights use a group. */
  skillIsSetingUse(group: number): boolean {
    return (SettingModel.ins().data.autoSKills?.[group] ?? 1) === 1;
  }

  getAutoShowSkill(job = GConst.MYJOB): number {
    return chooserOf(job).getAutoShowSkill();
  }

  getGeneralSingleSkill(job = GConst.MYJOB): number {
    return chooserOf(job).getGeneralSingleAttackSkill();
  }

  getGeneralAttackInfo(): number[] {
    return this.jobMGR.getAutoAttackSkillInfo();
  }

  // Cooldowns

  startCD(skill = 0, milliseconds = 0): void {
    this.cooldowns.startCD(skill, milliseconds);
  }

  /** Milliseconds of a cooldown left to show; −1 when the skill never had one. */
  hasCdTime(skill: number): number {
    return this.cooldowns.cdDic.get(skill) ?? -1;
  }

  /** A skill was sent; the others wait for the answer. */
  isUseSkill(on: boolean): void {
    this.cooldowns.isUseSkill(on);
  }

  /** The server has judged a cast; what follows comes by itself. */
  checkAllowed(_code: number, _skill: number, _value: number): void {}

  skillCDOver(skill: number): void {
    const group = this.model.records.getSkillGroup(skill) ?? 0;
    if (group === TaoistCallTiger || group === TaoistCallTherion) this.auto.addActionToList(group);
    Observer.ins().notify(SkillEvent.SKILL_CD_OVER, [skill]);
  }

  publicCDOver(): void {
    this.auto.checkAutoSKillUse();
    Observer.ins().notify(SkillEvent.PUBLIC_CD_OVER);
  }

  // Summons

  /** Groups that are cast by themselves while the player is idle. */
  getAutoSkills(): number[] {
    return this.auto.getAutoSkills();
  }

  setSkillMonster(id: number, entry: number): void {
    this.jobMGR.setSkillMonster(id, entry);
  }

  /** Why a skill can't be cast now; empty when it can. */
  private findRefusal(id: number): string {
    const { model } = this;
    const skill = model.learned.hasSkill(id) ? model.records.getSkill(id) : undefined;
    if (!skill) return '暂未学习该技能';
    const { groupId, cfgInfo } = skill;
    const isFree = cfgInfo.generalAttack || model.records.isHeroSkill(id) || groupId === HeroMumboAngry;
    if (!isFree && !model.plans.theSkillCanUse(id)) return '技能未放置快捷栏';
    const pause = this.cooldowns.getPause();
    if (pause > 0) {
      TimerManager.once(pause, this, this.publicCDOver);
      return '技能释放太频繁，请稍后';
    }
    if (skill.remainTime > 0) {
      skill.startUseSkillCd();
      return '技能时间还未冷却';
    }
    if (lacksMp(skill.getCostMp())) return 'mp不足';
    const { myPlayer } = BaseSceneManager;
    if (myPlayer.nothingDo()) return '不可攻击状态';
    if (myPlayer.isGuide()) return '技能引导状态下不能释放技能';
    if (myPlayer.isMabi() && !skill.useInMabi) return '不可攻击状态';
    const isSilenced = myPlayer.isSilence() && !skill.useInSilence && !cfgInfo.generalAttack;
    return isSilenced ? '沉默状态下不能释放技能' : '';
  }

  private dropPreUsed(): void {
    this.preUseSkillInfo = null;
  }

  private tip(text: string): void {
    notices.tip(text);
  }
}

function chooserOf(job: number): SkillChooser {
  const choose = choosers[job] ?? choosers[0];
  if (!choose) throw new Error('nobody chooses skills');
  return choose();
}

LSkill.ready.add((skill) => NewSkillManager.ins().skillCDOver(skill));

const lacksMp = (cost: number): boolean => cost > RoleModel.ins().info.mp;

/** A place under the pointer that can't be stood on gives way to one before it. */
function freePlace(cell: Readonly<Cell>): Readonly<Cell> {
  if (!ZelAstar.isBlock(cell)) return cell;
  return ZelMapUtil.getAttackPos(BaseSceneManager.myPlayer.logicPos, cell)?.p ?? cell;
}
