/*
 * Plays a mage's hidden move, for which DashSkill has already read the reply. The figure is
 * hidden, runs to the new cell unseen, and is shown again by a timer set to the duration of that
 * run. The own player is also held for this time and finishes through onMyActionDone, while other
 * players are only shown again, through reveal.
 */
import { MoveType, SkillGroupEnum } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { type Direction, SkillStage } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import type { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { SkillModel } from '../../model/skill/SkillModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { stopAllAction } from './motions';
import { SpecialSkill } from './SpecialSkill';
import { showSkillStepAt } from './skillStages';

/** A skill of mages: the mage disappears and moves to another cell. */
export class WindShadowSkill extends SpecialSkill {
  /**
   * `direction` only goes into the event, as moveHidden works out its own from the two positions.
   * The event is sent even if the caster isn't found.
   */
  override onResponse(id: number, direction: Direction, x: number, y: number, skill: number): void {
    const caster = BaseSceneManager.assets.getPlayer(id);
    if (caster) this.moveHidden(caster, x, y, skill);
    Observer.ins().notify(SceneEvent.DO_DASH, [id, direction, x, y]);
  }

  override onMyActionDone(): void {
    const skill = SkillModel.ins().learned.getSkillIdByGroup(SkillGroupEnum.MasterWindShadow);
    Observer.ins().notify(MyselfEvent.SKILL_RELEASE_SKILL, [skill]);
    this.arrive();
    BaseSceneManager.myPlayer.hideBody(false);
    // Set before the super call, because that one lets ActExecuter go on with the last action.
    lead.continuAttack = true;
    super.onMyActionDone();
  }

  override onMapLoading(): void {
    TimerManager.clearAll(this);
    // The figures of other players are gone with the old map, but the own player's figure stays.
    BaseSceneManager.myPlayer.hideBody(false);
    super.onMapLoading();
  }

  private moveHidden(caster: ScenePlayer, x: number, y: number, skill: number): void {
    stopAllAction(caster);
    const end = ZelMapUtil.toLocalByXY(x, y);
    const direction = ZelMapUtil.getDirByXY(caster.x, caster.y, end.x, end.y);
    caster.hideBody(true);
    showSkillStepAt(SkillStage.start, skill, caster, direction);

    const move = ExeActionInfo.step(x, y, MoveType.Run, direction);
    const time = caster.getMoveSpeed(move);
    if (caster.isMe()) this.holdMyself(time);
    else if (time > 0) TimerManager.once(time, this, this.reveal, [caster.id], false);
    else caster.hideBody(false);
    if (time > 0) {
      BaseSceneManager.assets.moveBlock(caster, x, y);
      caster.doMove(move);
    } else {
      // doMove doesn't get this move, so it is given back here.
      move.recyle();
    }
  }

  private holdMyself(time: number): void {
    // With a time of 0 no new timer follows, and one left from an earlier cast would run
    // onMyActionDone a second time.
    TimerManager.clear(this, this.onMyActionDone);
    if (time <= 0) {
      this.onMyActionDone();
      return;
    }
    this.hold(time);
    TimerManager.once(time, this, this.onMyActionDone);
  }

  /**
   * Looks the player up by id when the time is over, so nothing happens if he has left.
   */
  private reveal(id: number): void {
    BaseSceneManager.assets.getPlayer(id)?.hideBody(false);
  }
}
