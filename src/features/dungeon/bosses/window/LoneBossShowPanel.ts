/*
 * Draws the name and figure of one boss whenever `showBoss` is called; the panel itself subscribes
 * to no event. A single figure, made at construction, serves every boss in turn and is cleared on
 * hiding.
 */
import { Panel } from '../../../../core/windows/Panel';
import { UI_Boss3 } from '../../../../gen/BossFight';
import { type BossPortrait, stanceOf } from '../../../../model/boss/records';
import { bossLook, UiFigure } from '../../../../ui/exhibits/UiFigure';

/** Shows the figure of the selected world boss, or of the player's own boss. */
export class LoneBossShowPanel extends Panel(UI_Boss3) {
  private figure!: UiFigure;

  protected override onConstruct(): void {
    super.onConstruct();
    this.figure = new UiFigure(this.m_model);
  }

  override onHide(): void {
    this.figure.clear();
  }

  /**
   * Asks only for the portrait fields and a name, so rows of different boss tables fit.
   */
  showBoss(boss: (BossPortrait & { monsterName: string }) | undefined): void {
    this.m_bossName.text = boss?.monsterName ?? '';
    if (boss) this.figure.show(bossLook(boss), stanceOf(boss));
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Boss3.URL]: LoneBossShowPanel;
  }
}
