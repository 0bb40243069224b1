import { SkillGroupEnum } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { SkillStage, StateInputType } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { Tween } from '../../engine';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import { StateInput } from '../../figures/avatar/StateInput';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { SkillModel } from '../../model/skill/SkillModel';
import type { GameByteArray } from '../../net/GameByteArray';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent } from '../../world/events';
import { SpecialSkill } from './SpecialSkill';
import { showSkillStepAt } from './skillStages';

/** Milliseconds before the target begins to fly. */
const WAIT_MS = 200;
const FLIGHT_MS = 400;
/** Skills of companions that pull a target without an effect. */
const WITHOUT_EFFECT: readonly (number | undefined)[] = [
  SkillGroupEnum.HeroVelmora,
  SkillGroupEnum.HeroKestrand,
];

/** A skill that pulls its target through the air to another cell. */
export class SpecialFlySkill extends SpecialSkill {
  override onResponse(payload: GameByteArray): void {
    const casterId = payload.readUint32();
    const skill = payload.readUint32();
    const casterX = payload.readUint16();
    const casterY = payload.readUint16();
    const x = payload.readUint16();
    const y = payload.readUint16();
    const targetId = payload.readUint32();
    const { assets } = BaseSceneManager;
    const caster = assets.getPlayer(casterId);
    const target = assets.getAvatarFight(targetId);
    if (!caster || !target) return;

    const direction = ZelMapUtil.getDirByXY(caster.x, caster.y, target.x, target.y);
    caster.setDir(direction);
    caster.handState(StateInput.create(StateInputType.magic, direction));
    if (target.isMe()) {
      // The own player can act again after this time, even if the flight is interrupted.
      this.hold(0);
      TimerManager.once(WAIT_MS + FLIGHT_MS, this, this.onMyActionDone);
    }
    if (!WITHOUT_EFFECT.includes(SkillModel.ins().records.getSkillGroup(skill))) {
      const { x: px, y: py } = target;
      showSkillStepAt(SkillStage.target, skill, caster, direction, null, px, py, WAIT_MS, 1);
      showSkillStepAt(SkillStage.fly, skill, caster, direction, target, px, py, 1, WAIT_MS);
    }
    BaseSceneManager.assets.moveBlock(target, x, y);
    target.resetIdle();
    target.logicPos.x = x;
    target.logicPos.y = y;
    TimerManager.once(WAIT_MS, this, this.fly, [casterId, targetId, x, y], false);
    Observer.ins().notify(SceneEvent.SPECIAL_FLY, [casterId, skill, casterX, casterY, x, y, targetId]);
  }

  override onMyActionDone(): void {
    this.arrive();
    super.onMyActionDone();
  }

  override onMapLoading(): void {
    TimerManager.clearAll(this);
    super.onMapLoading();
  }

  private fly(casterId: number, targetId: number, x: number, y: number): void {
    const { assets } = BaseSceneManager;
    const caster = assets.getPlayer(casterId);
    if (caster && !caster.isDead() && caster.getStateInput() === StateInputType.magic) caster.resetIdle();
    const target = assets.getAvatarFight(targetId);
    if (!target?.onStage || target.isDead()) return;
    const end = { ...ZelMapUtil.toLocalByXY(x, y) };
    Tween.to(target, end, FLIGHT_MS, { wholePixels: true, onUpdate: () => this.follow(target) });
  }

  /** Runs for every frame of the flight: moves the camera with the own player, and stops the flight of a target that has died or left. */
  private follow(target: SceneFightAvatar): void {
    if (target.id === GConst.MYID) BaseSceneManager.updateMyLocalPos();
    else if (!target.onStage || target.isDead()) Tween.kill(target);
  }
}
