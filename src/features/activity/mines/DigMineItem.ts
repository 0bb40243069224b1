import { ColorConst } from '../../../core/ColorConst';
import { ConfigData } from '../../../core/ConfigData';
import { notices } from '../../../core/notices';
import { UI_DigMineItemView } from '../../../gen/digMine';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import type { Mine } from './records';

/** A place in the cave where a player can dig. */
export class DigMineItem extends UI_DigMineItemView {
  private effect!: UiEffect;

  protected override onConstruct(): void {
    super.onConstruct();
    this.effect = new UiEffect(this.m_model);
  }

  /** Shows the player's own mine; null if he isn't digging. */
  showOwn(mine: Mine | null): void {
    this.m_nameTxt.text = '我的矿镐';
    this.m_nameTxt.color = ColorConst.YELLOW;
    this.m_idle.visible = mine === null;
    this.showEffect(mine);
    this.setClick(this, () => notices.tip('点击其他玩家矿点可发起掠夺'));
  }

  /** Shows the mine of another player. `onClick` is called when the player clicks it. */
  showOther(mine: Mine, onClick: (mine: Mine) => void): void {
    this.m_nameTxt.text = mine.name;
    this.m_nameTxt.color = ColorConst.WHITE;
    this.showEffect(mine);
    this.setClick(this, () => onClick(mine));
  }

  clear(): void {
    this.m_nameTxt.text = '';
    this.unlistenAll('click');
    this.effect.clear();
  }

  private showEffect(mine: Mine | null): void {
    const effect = mine && ConfigData.ins().Mining[mine.type]?.effect;
    if (effect) this.effect.loop(effect);
    else this.effect.clear();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_DigMineItemView.URL]: DigMineItem;
  }
}
