import { GConst } from '../../core/GConst';
import { SkillStage } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import type { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import type { LSkill } from '../../model/skill/LSkill';
import { SkillModel } from '../../model/skill/SkillModel';
import type { GameByteArray } from '../../net/GameByteArray';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';
import { SpecialSkill } from './SpecialSkill';
import { showSkillStepAt } from './skillStages';

/** Milliseconds for which the cast holds the own player. */
const CAST_MS = 2000;

/** A skill of warriors with a second job: the warrior attacks, and is invisible while a buff lasts. */
export class StealthSkill extends SpecialSkill {
  /** The invisible players by id, each with the entry of the buff that hides him. */
  private readonly hidden = new Map<number, { avatar: ScenePlayer; buff: number }>();

  /** Hides the caster, if the skill has a buff. */
  handStartStage(id: number, avatar: ScenePlayer, skill: LSkill): void {
    const buff = SkillModel.ins().records.getSkillBuffId(skill.id);
    if (!buff) return;
    this.hidden.set(id, { avatar, buff });
    avatar.visible = false;
  }

  override onResponse(payload: GameByteArray): void {
    const casterId = payload.readUint32();
    const skill = payload.readUint32();
    payload.readUint32();
    const { assets } = BaseSceneManager;
    const caster = assets.getPlayer(casterId);
    const target = assets.getAvatarFight(payload.readUint32());
    if (!caster || !target) return;
    const direction = ZelMapUtil.getDirByXY(caster.x, caster.y, target.x, target.y);
    if (caster.isMe()) {
      this.hold(CAST_MS);
      TimerManager.once(CAST_MS, this, this.onCastOver);
    }
    showSkillStepAt(SkillStage.target, skill, caster, direction, null, target.x, target.y);
  }

  /** A buff has ended: shows the player whom it has hidden. */
  buffOver(id: number, buff: number): void {
    const entry = this.hidden.get(id);
    if (entry?.buff !== buff) return;
    this.hidden.delete(id);
    entry.avatar.visible = true;
    if (id === GConst.MYID) this.onMyActionDone();
  }

  override onMyActionDone(): void {
    lead.continuAttack = true;
    super.onMyActionDone();
  }

  override onMapLoading(): void {
    TimerManager.clear(this, this.onCastOver);
    super.onMapLoading();
  }

  clear(): void {
    for (const { avatar } of this.hidden.values()) avatar.visible = true;
    this.hidden.clear();
  }

  /** The cast has ended: lets the own player act again, unless a buff hides him. Then the end of the buff does that. */
  private onCastOver(): void {
    if (this.isHolding && !this.hidden.has(GConst.MYID)) this.onMyActionDone();
  }
}
