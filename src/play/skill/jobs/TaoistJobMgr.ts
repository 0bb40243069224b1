import { JobEnum, SkillGroupEnum } from '../../../core/enums';
import { Observer } from '../../../core/Observer';
import { TimerManager } from '../../../core/TimerManager';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { SkillModel } from '../../../model/skill/SkillModel';
import { SINGLE_SKILLS } from '../../../model/skill/singleSkills';
import { BaseJobMgr } from './BaseJobMgr';
import { choosers } from './choosers';

const { TaoistCallTiger, TaoistCallTherion } = SkillGroupEnum;

/** Whether a taoist summons new beasts although he already has as many as his skill allows. */
enum CallState {
  /** The taoist summons none. */
  normal = 0,
  /** The taoist summons new beasts now, because they would be stronger. */
  again = 1,
  /** The taoist will summon new beasts after a pause. */
  againSoon = 2,
}

/** The pause before a taoist with the full number of beasts replaces them. */
const WAIT_MS = 30_000;
/** Number of frames after which the player's power is compared. The server sends it in several updates. */
const SETTLE_FRAMES = 10;

/**
 * Counts the taoist's own beasts. By himself he summons only as many as the skill allows. When his power has grown,
 * he replaces them by stronger ones.
 */
class TaoistJobMgr extends BaseJobMgr {
  monsterCallState = CallState.normal;
  protected override readonly singleSkills = SINGLE_SKILLS[JobEnum.Taoist];

  /** Ids of the own beasts on the map, by the group of their skill. */
  private readonly called = new Map<number, Set<number>>();
  /** Kind of beast (its entry in the table of monsters), by the group of the skill. */
  private readonly entries = new Map<number, number>();
  /** Groups whose beasts must still be replaced. */
  private callAgain: number[] = [];
  private lastPower = RoleModel.ins().info.power;

  constructor() {
    super();
    Observer.ins().register(MyDetailService.MYDETAIL_INFO_UPDATE, this, this.onRoleChange);
  }

  override canAutoCallMonster(group: number): boolean {
    return !this.hasCallMonsterToMax(group) || this.monsterCallState === CallState.again;
  }

  /** Whether as many beasts are there as the skill allows. */
  hasCallMonsterToMax(group: number): boolean {
    const called = this.called.get(group);
    const level = SkillModel.ins().records.getPlayerSkillLVInfo(
      SkillModel.ins().learned.getSkillIdByGroup(group),
    );
    return called !== undefined && level !== undefined && called.size >= level.callNum;
  }

  getTigerEntry(): number {
    return this.entryOf(TaoistCallTiger);
  }

  getTherionEntry(): number {
    return this.entryOf(TaoistCallTherion);
  }

  override getCallGroup(entry: number): number {
    if (entry <= 0) return 0;
    if (entry === this.getTigerEntry()) return TaoistCallTiger;
    return entry === this.getTherionEntry() ? TaoistCallTherion : 0;
  }

  override setSkillMonster(id: number, entry: number): void {
    if (entry === 0) {
      for (const ids of this.called.values()) ids.delete(id);
      return;
    }
    const group = this.getCallGroup(entry);
    if (!group) return;
    this.called.set(group, (this.called.get(group) ?? new Set()).add(id));
    if (this.callAgain.length === 0) return;
    this.callAgain = this.callAgain.filter((waiting) => waiting !== group);
    if (this.callAgain.length === 0) this.monsterCallState = CallState.normal;
  }

  override reset(): void {
    this.monsterCallState = CallState.normal;
    // Beasts that follow the player to the next map are reported again. Those that die on the way are never reported.
    this.called.clear();
    TimerManager.clear(this, this.onWaited);
  }

  private entryOf(group: number): number {
    const known = this.entries.get(group);
    if (known) return known;
    const entry = Number(SkillModel.ins().learned.getSkillByGroup(group)?.summomPramas.id ?? 0);
    if (entry) this.entries.set(group, entry);
    return entry;
  }

  private onRoleChange(): void {
    TimerManager.frameOnce(SETTLE_FRAMES, this, this.checkPower);
  }

  private checkPower(): void {
    const { power } = RoleModel.ins().info;
    if (power === this.lastPower) return;
    this.lastPower = power;
    this.callAgain = [TaoistCallTiger, TaoistCallTherion].filter((group) =>
      SkillModel.ins().learned.getSkillIdByGroup(group),
    );
    if (this.callAgain.length === 0) return;
    const isFull = this.hasCallMonsterToMax(this.callAgain[0]);
    this.monsterCallState = isFull ? CallState.againSoon : CallState.again;
    if (isFull) TimerManager.once(WAIT_MS, this, this.onWaited);
    else TimerManager.clear(this, this.onWaited);
  }

  private onWaited(): void {
    if (this.monsterCallState === CallState.againSoon) this.monsterCallState = CallState.again;
  }
}

choosers[JobEnum.Taoist] = () => TaoistJobMgr.ins();
