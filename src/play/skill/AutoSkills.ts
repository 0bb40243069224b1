import { JobEnum, SkillGroupEnum } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Hook } from '../../core/Hook';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { RoleModel } from '../../model/role/RoleModel';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import type { SkillChooser } from './jobs/choosers';

const { TaoistCallTherion, TaoistCallTiger } = SkillGroupEnum;
/** Who comes along to a map is there by then: called too early, a second one would come. */
const ARRIVAL_MS = 1000;

/** Knows how the own player's skills are chosen. */
interface Owner {
  readonly jobMGR: SkillChooser;
  skillIsSetingUse(group: number): boolean;
}

/** Skills that the own player casts by itself while it stands idle: a taoist's summons. */
export class AutoSkills {
  /** It is time to cast what can be cast. */
  static readonly due = new Hook();

  private groups: number[] = [];
  private isArriving = false;

  constructor(private readonly owner: Owner) {}

  getAutoSkills(): number[] {
    return this.isArriving ? [] : this.groups;
  }

  addActionToList(group: number): void {
    if (group > 0 && !this.groups.includes(group)) this.groups.push(group);
    this.onDelayCheckAutoSKillUse();
  }

  clearAddList(): void {
    this.groups = [];
  }

  start(): void {
    const isTaoist = RoleModel.ins().info.job === JobEnum.Taoist;
    this.groups = isTaoist ? [TaoistCallTherion, TaoistCallTiger] : [];
    this.listenerAutoSkillillAboutEvent(true);
    this.isArriving = true;
    TimerManager.once(ARRIVAL_MS, this, this.onArrived);
  }

  reset(): void {
    this.listenerAutoSkillillAboutEvent(false);
    TimerManager.clear(this, this.onArrived);
    this.clearAddList();
  }

  /** A chance to cast: nothing holds the skills back any more, or the player stopped fighting. */
  checkAutoSKillUse(): void {
    if (BaseSceneManager.isWorking && !lead.type) this.onDelayCheckAutoSKillUse();
  }

  private onDelayCheckAutoSKillUse(): void {
    if (this.groups.length > 0) this.useAutoSkill();
  }

  private onArrived(): void {
    this.isArriving = false;
    this.useAutoSkill();
  }

  private useAutoSkill(): void {
    AutoSkills.due.run();
  }

  private listenerAutoSkillillAboutEvent(on: boolean): void {
    const bus = Observer.ins();
    bus.offAllCaller(this);
    if (!on || RoleModel.ins().info.job === JobEnum.Warrior) return;
    bus.register(operationEvents.GET_REVIVE, this, this.checkAutoSKillUse);
    bus.register(MyselfEvent.ONHOOK_CHANGE, this, this.checkAutoSKillUse);
    bus.register(SkillEvent.SKILLITEM_DATACHANGE, this, this.onSkillAdd);
    if (RoleModel.ins().info.job === JobEnum.Taoist) {
      bus.register(SceneObjEvent.DEAD_MONSTER, this, this.onMonsterDead);
    }
  }

  private onSkillAdd(skill: number): void {
    if (this.groups.includes(SkillModel.ins().records.getSkillGroup(skill) ?? 0))
      this.onDelayCheckAutoSKillUse();
  }

  /** Summons that died come again unless the player doesn't want them. */
  private onMonsterDead(id: number): void {
    const info = BaseSceneManager.assets.getMonster(id)?.info;
    const { owner } = this;
    const group = info?.isMine ? owner.jobMGR.getCallGroup(info.entry) : 0;
    if (!group) return;
    // Its body stays for a while, but no longer counts.
    owner.jobMGR.setSkillMonster(id, 0);
    if (owner.skillIsSetingUse(group)) this.addActionToList(group);
  }
}
