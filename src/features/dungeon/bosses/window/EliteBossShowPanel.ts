import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { Observer } from '../../../../core/Observer';
import { UI_Boss1 } from '../../../../gen/BossFight';
import { stanceOf } from '../../../../model/boss/records';
import { bossLook, UiFigure } from '../../../../ui/exhibits/UiFigure';
import { BattleBossModel } from '../BattleBossModel';

/** The first two bosses of an elite group. */
export class EliteBossShowPanel extends UI_Boss1 {
  private figures!: readonly UiFigure[];

  protected override onConstruct(): void {
    this.figures = [this.m_model1, this.m_model1_2].map((holder) => new UiFigure(holder));
  }

  addEvent(): void {
    Observer.ins().register(BattleBossEvent.CHANGE_JYSECOND_TAB, this, this.showGroup);
  }

  closePanel(): void {
    Observer.ins().offAllCaller(this);
    for (const figure of this.figures) figure.clear();
  }

  private showGroup(group: number): void {
    const bosses = BattleBossModel.ins().normalBoss.get(group) ?? [];
    for (const [i, name] of [this.m_bossname1, this.m_bossname2].entries()) {
      const boss = bosses[i];
      name.text = boss?.name ?? '';
      if (boss) this.figures[i].show(bossLook(boss), stanceOf(boss));
      else this.figures[i].clear();
    }
  }
}
