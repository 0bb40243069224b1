import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { operationEvents } from '../../../../core/events/operationEvents';
import { Observer } from '../../../../core/Observer';
import { Panel } from '../../../../core/windows/Panel';
import { UI_Tab3 } from '../../../../gen/BossFight';
import { BattleBossModel } from '../BattleBossModel';

/**
 * The buttons for the bosses of a group of branded bosses, with the number of living ones. A group has up to four
 * bosses.
 */
export class BrandedBossSubTabBar extends Panel(UI_Tab3) {
  /** The buttons. Each has two texts with the number: one for when it is selected, and one for when it isn't. */
  private get tabs() {
    const { m_xunzhang, m_tejie, m_junxian, m_minke } = this;
    return [
      { button: m_xunzhang, counts: [m_xunzhang.m_BossNum, m_xunzhang.m_BossNum1] },
      { button: m_tejie, counts: [m_tejie.m_BossNum, m_tejie.m_BossNum1] },
      { button: m_junxian, counts: [m_junxian.m_BossNum, m_junxian.m_BossNum1] },
      { button: m_minke, counts: [m_minke.m_bossNum, m_minke.m_bossNum1] },
    ];
  }

  protected override onConstruct(): void {
    super.onConstruct();
    for (const [child, { button }] of this.tabs.entries()) button.onClick(this, () => this.choose(child));
  }

  override onShown(): void {
    this.scope.on(BattleBossEvent.CHANGE_YSSECOND_TAB, this.onShowButtonStatus);
    this.scope.on(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE, () => this.onShowButtonStatus());
  }

  /** Shows the buttons of a group. `child` is the index of the selected boss. */
  onShowButtonStatus(
    group = BattleBossModel.ins().selectIndex,
    child = BattleBossModel.ins().selectChildState[group],
  ): void {
    const model = BattleBossModel.ins();
    const bosses = model.ysBoss[group] ?? [];
    for (const [i, { button, counts }] of this.tabs.entries()) {
      const boss = bosses.find(({ subTab2 }) => subTab2 === i + 1);
      button.visible = bosses.length > 1 && boss !== undefined;
      button.m_cbutton.selectedIndex = i === child ? 1 : 0;
      if (!boss) continue;
      const count = boss.mapId.reduce((sum, map) => sum + model.countOn(map, boss), 0);
      for (const text of counts) text.text = `(${count}只)`;
    }
  }

  private choose(child: number): void {
    const model = BattleBossModel.ins();
    model.selectChildState[model.selectIndex] = child;
    this.onShowButtonStatus();
    Observer.ins().notify(BattleBossEvent.CHANGE_YSTHIRD_TAB, [child]);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Tab3.URL]: BrandedBossSubTabBar;
  }
}
