import { MoveType, SkillGroupEnum } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { GConst } from '../../core/GConst';
import { SkillStage } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { SkillModel } from '../../model/skill/SkillModel';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent } from '../../world/events';
import { stopAllAction } from './motions';
import { SpecialSkill } from './SpecialSkill';
import { showSkillStepAt } from './skillStages';
import { WindShadowSkill } from './WindShadowSkill';

const CHARGE_MS = GConst.TIME_MOVE_ONCE;
const DASH_MS = CHARGE_MS + 250;
/** What a dash takes less for a cell. */
const FASTER_MS = 300;
/** Its first stage is every charge's. */
const CHARGE_EFFECT = 131;

/** A dash or a charge across the map. */
export class DashSkill extends SpecialSkill {
  override onResponse(payload: GameByteArray, command: number): void {
    const [caster, direction] = [payload.readUint32(), payload.readUint8()];
    const [x, y, skill] = [payload.readUint16(), payload.readUint16(), payload.readUint32()];
    if (SkillModel.ins().records.getSkillGroup(skill) === SkillGroupEnum.MasterWindShadow) {
      WindShadowSkill.ins().onResponse(caster, direction, x, y, skill);
      return;
    }
    if (command === Commands.C1636) {
      BaseSceneManager.assets.getAvatarFight(caster)?.setDir(direction);
      Observer.ins().notify(MyselfEvent.SKILL_RELEASE_SKILL, [skill]);
    } else {
      this.doDash(caster, x, y, command === Commands.C1607);
    }
    Observer.ins().notify(SceneEvent.DO_DASH, [caster, direction, x, y]);
  }

  override onMyActionDone(): void {
    BaseSceneManager.myPlayer.dashStep = 0;
    this.arrive();
    super.onMyActionDone();
  }

  override onMapLoading(): void {
    TimerManager.clear(this, this.onMyActionDone);
    BaseSceneManager.myPlayer.dashStep = 0;
    super.onMapLoading();
  }

  private doDash(id: number, x: number, y: number, isCharging: boolean): void {
    const caster = BaseSceneManager.assets.getAvatarFight(id);
    if (!caster) return;
    stopAllAction(caster);
    const end = ZelMapUtil.toLocalByXY(x, y);
    const direction = ZelMapUtil.getDirByXY(caster.x, caster.y, end.x, end.y);
    caster.dashStep = isCharging ? 2 : 1;
    if (isCharging) showSkillStepAt(SkillStage.start, CHARGE_EFFECT, caster, direction);

    const move = ExeActionInfo.step(x, y, MoveType.Run, direction);
    const time = isCharging ? CHARGE_MS : DASH_MS;
    if (!isCharging) move.speedAdd = -FASTER_MS;
    // However far it goes, it takes no longer than that.
    const needed = caster.getMoveSpeed(move);
    const speed = (caster.info?.movespeed ?? 0) + move.speedAdd;
    if (needed > time) move.speedAdd -= speed * (1 - time / needed);
    BaseSceneManager.assets.moveBlock(caster, x, y);
    if (caster.isMe()) {
      this.hold(time);
      TimerManager.once(time, this, this.onMyActionDone);
    }
    caster.doMove(move);
  }
}
