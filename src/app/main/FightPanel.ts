/*
 * Turns clicks on the fight buttons into calls to the combat managers. The panel keeps no state of
 * its own: whether the automatic fight runs and who is the target is asked of the managers each
 * time. GameMainView calls initPanel() to connect the buttons and follow() to keep the look of
 * m_hangup up to date.
 */
import { ItemPickUpManager } from '../../combat/auto/ItemPickUpManager';
import { OnHookManager } from '../../combat/auto/OnHookManager';
import { BattleManager } from '../../combat/battle/BattleManager';
import { TargetSelectManager } from '../../combat/target/TargetSelectManager';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { GOperation } from '../../core/GOperation';
import type { Scope } from '../../core/Scope';
import { UI_Fight } from '../../gen/Main';
import { ActExecuter } from '../../world/actions/ActExecuter';
import { MsgTipManager } from '../messages/MsgTipManager';

/** The buttons with which the player fights: by itself, at whom, and what it picks up. */
export class FightPanel extends UI_Fight {
  initPanel(): void {
    this.m_hangup.onClick(this, this.toggleHangup);
    this.m_pickBtn.onClick(this, () => ItemPickUpManager.ins.startAutoPick());
    this.m_jianBtn.onClick(this, this.attack);
    this.m_selemstBtn.onClick(this, () => this.select(true, '范围内没有可攻击怪物'));
    this.m_seleRoleBtn.onClick(this, () => this.select(false, '范围内没有可攻击玩家'));
  }

  /** Follows the fight while the window shows. */
  follow(scope: Scope): void {
    const show = () => this.showHangup();
    scope.on(MyselfEvent.ONHOOK_CHANGE, show);
    scope.on(MyselfEvent.MY_INFO_BACK, show);
    scope.on(GOperation.PLAYER_LEVEL_UP, show);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, show);
    // The events tell only of later changes, so the present state is drawn once here.
    show();
  }

  private showHangup(): void {
    const { m_hangup } = this;
    m_hangup.visible = OnHookManager.ins.checkCanHook();
    m_hangup.m_lit.selectedIndex = OnHookManager.ins.isRunning ? 1 : 0;
  }

  private toggleHangup(): void {
    if (!OnHookManager.ins.isRunning) {
      OnHookManager.ins.start();
      return;
    }
    // Only this button also clears the queue; attack() stops the automatic fight without doing so.
    ActExecuter.ins().clearQueueAndTarget();
    OnHookManager.ins.stop();
  }

  private select(monsters: boolean, refusal: string): void {
    if (!TargetSelectManager.ins().autoChangeTarget(monsters)) MsgTipManager.ins().alertTipsDelay(refusal);
  }

  /** Attacks the target, or else the nearest monster or player. */
  private attack(): void {
    const targets = TargetSelectManager.ins();
    // A locked target is kept. Without one, monsters are tried first, and players only if no
    // monster was found.
    if (!targets.getLockObj() && !targets.autoChangeTarget(true)) targets.autoChangeTarget(false);
    const target = targets.getLockObj();
    if (!target) {
      MsgTipManager.ins().alertTipsDelay('范围内没有可攻击目标');
      return;
    }
    // Comes after the check for a target, so a click that finds nobody leaves the automatic fight
    // running.
    OnHookManager.ins.stop();
    BattleManager.ins.attackTarget(target);
  }
}
