import { MoveType, SkillGroupEnum } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { GConst } from '../../core/GConst';
import { SkillStage } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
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

/** A charge takes at most this many milliseconds. */
const CHARGE_MS = GConst.TIME_MOVE_ONCE;
/** A dash takes at most this many milliseconds. */
const DASH_MS = CHARGE_MS + 250;
/** Milliseconds that a dash needs less for each cell than running. */
const FASTER_MS = 300;
/** Value of `dashStep` during a dash. */
const DASHING = 1;
/** Value of `dashStep` during a charge. */
const CHARGING = 2;
/** The skill whose effect shows at the start of each charge. */
const CHARGE_EFFECT = 131;

/** A skill that moves a player quickly to another cell: a dash or a charge. */
export class DashSkill extends SpecialSkill {
  override onResponse(payload: GameByteArray, command: number): void {
    const caster = payload.readUint32();
    const direction = payload.readUint8();
    const x = payload.readUint16();
    const y = payload.readUint16();
    const skill = payload.readUint32();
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
    caster.dashStep = isCharging ? CHARGING : DASHING;
    if (isCharging) showSkillStepAt(SkillStage.start, CHARGE_EFFECT, caster, direction);

    const move = ExeActionInfo.step(x, y, MoveType.Run, direction);
    const time = isCharging ? CHARGE_MS : DASH_MS;
    if (!isCharging) move.speedAdd = -FASTER_MS;
    limitDuration(caster, move, time);
    BaseSceneManager.assets.moveBlock(caster, x, y);
    if (caster.isMe()) {
      this.hold(time);
      TimerManager.once(time, this, this.onMyActionDone);
    }
    caster.doMove(move);
  }
}

/** Makes a move faster if it would take longer than `longest` milliseconds. */
function limitDuration(caster: SceneFightAvatar, move: ExeActionInfo, longest: number): void {
  const needed = caster.getMoveSpeed(move);
  if (needed <= longest) return;
  const timePerCell = (caster.info?.movespeed ?? 0) + move.speedAdd;
  move.speedAdd -= timePerCell * (1 - longest / needed);
}
