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
/**
 * Milliseconds after the arrival on a map before beasts are summoned. By then the old beasts have followed the
 * player; otherwise he would summon them twice.
 */
const ARRIVAL_MS = 1000;

/** The part of `NewSkillManager` that this class needs. */
interface Owner {
  readonly jobMGR: SkillChooser;
  skillIsSetingUse(group: number): boolean;
}

/** The skills that an idle player casts by himself: a taoist's summoning skills. */
export class AutoSkills {
  /** Runs when an idle player should cast his automatic skills, if they are ready. */
  static readonly due = new Hook();

  /** Groups of the skills that should be cast. */
  private groups: number[] = [];
  /** Whether the player has just come to a map. Then no skill is cast. */
  private isArriving = false;

  constructor(private readonly owner: Owner) {}

  getAutoSkills(): number[] {
    return this.isArriving ? [] : this.groups;
  }

  /** Adds the group of a skill that should be cast. */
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

  /** Casts the skills if no automatic fight is on. Called when the player may be able to cast again. */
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

  /** A monster has died: if it was the player's own beast, he summons it again, unless he has switched that off. */
  private onMonsterDead(id: number): void {
    const info = BaseSceneManager.assets.getMonster(id)?.info;
    const { owner } = this;
    const group = info?.isMine ? owner.jobMGR.getCallGroup(info.entry) : 0;
    if (!group) return;
    // The dead beast is still on the map for a while, but must not count as one of the player's beasts.
    owner.jobMGR.setSkillMonster(id, 0);
    if (owner.skillIsSetingUse(group)) this.addActionToList(group);
  }
}
