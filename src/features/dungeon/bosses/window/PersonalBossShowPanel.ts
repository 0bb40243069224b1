/*
 * Redraws one name and one figure each time the tab event arrives while the panel listens. The
 * event serves only as a signal: `showBoss` takes no argument and reads the boss from
 * `PersonalBossModel`.
 */
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { Panel } from '../../../../core/Panel';
import { UI_Boss3 } from '../../../../gen/BossFight';
import { bossLook, UiFigure } from '../../../../ui/UiFigure';
import { PersonalBossModel } from '../personal/PersonalBossModel';
import { stanceOf } from '../records';

/** A boss whom everybody fights alone. */
export class PersonalBossShowPanel extends Panel(UI_Boss3) {
  private figure!: UiFigure;

  protected override onConstruct(): void {
    super.onConstruct();
    this.figure = new UiFigure(this.m_model);
  }

  override onShown(): void {
    this.scope.on(BattleBossEvent.CHANGE_PERSECOND_TAB, this.showBoss);
  }

  override onHide(): void {
    this.figure.clear();
  }

  private showBoss(): void {
    // The model's `selected` must already be up to date when the event is sent, or the previous
    // boss is drawn again.
    const boss = PersonalBossModel.ins().selected;
    this.m_bossName.text = boss?.monsterName ?? '';
    if (boss) this.figure.show(bossLook(boss), stanceOf(boss));
  }
}
