/*
 * Fills two fixed slots, each a name text and a figure, from the list that `BattleBossModel` keeps
 * for a group. The figures are made once at construction and reused: a tab event redraws both
 * slots, and hiding the panel empties both figures.
 */
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { Panel } from '../../../../core/windows/Panel';
import { UI_Boss1 } from '../../../../gen/BossFight';
import { stanceOf } from '../../../../model/boss/records';
import { bossLook, UiFigure } from '../../../../ui/exhibits/UiFigure';
import { BattleBossModel } from '../BattleBossModel';

/** Shows the figures of the first two bosses of the selected group of elite bosses. */
export class EliteBossShowPanel extends Panel(UI_Boss1) {
  private figures!: readonly UiFigure[];

  protected override onConstruct(): void {
    super.onConstruct();
    // The order must match the name texts in `showGroup`, which pairs them by index.
    this.figures = [this.m_model1, this.m_model1_2].map((holder) => new UiFigure(holder));
  }

  override onShown(): void {
    this.scope.on(BattleBossEvent.CHANGE_JYSECOND_TAB, this.showGroup);
  }

  override onHide(): void {
    for (const figure of this.figures) figure.clear();
  }

  private showGroup(group: number): void {
    // A group without an entry counts as an empty list, which blanks both slots.
    const bosses = BattleBossModel.ins().normalBoss.get(group) ?? [];
    for (const [i, name] of [this.m_bossname1, this.m_bossname2].entries()) {
      const boss = bosses[i];
      name.text = boss?.name ?? '';
      // With one boss, slot 0 shows it and slot 1 is cleared, so no figure of the previous group
      // stays behind.
      if (boss) this.figures[i].show(bossLook(boss), stanceOf(boss));
      else this.figures[i].clear();
    }
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Boss1.URL]: EliteBossShowPanel;
  }
}
