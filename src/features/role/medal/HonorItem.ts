/*
 * Shows an achievement's progress and rewards, and lets the player claim them. The two reward
 * icons are the same for every achievement, so they are filled once on construction, while setData
 * supplies the rest.
 */
import { ItemConst } from '../../../core/constants/ItemConst';
import { UI_Button6 } from '../../../gen/Medal';
import { itemOf } from '../../../model/item/SItem';
import type { Achievement } from '../../../model/role/MedalModel';
import { MedalService } from '../../../model/role/MedalService';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { flyFrom } from '../../../ui/rewards';

/** The item whose icon stands for honour points. */
const HONOUR_ICON = 19101;
const REACHED_COLOR = '#28ff28';
const OPEN_COLOR = '#ff0000';

/** An achievement in the list of the medal window, with its rewards. */
export class HonorItem extends UI_Button6 {
  private achievement: Achievement | null = null;

  protected override onConstruct(): void {
    for (const [cell, id] of this.rewards) {
      cell.disableDrag();
      cell.setData(itemOf(id, 1));
    }
    this.m_getbtn.onClick(this, this.claim);
  }

  setData(achievement: Achievement): void {
    // The list reuses its cells, so this must be replaced on each call; otherwise a click would
    // claim the achievement shown before.
    this.achievement = achievement;
    const { desc1 = '', cur, times, scoreAward, moneyAward, status } = achievement;
    this.m_title.text = desc1;
    // Progress beyond the goal is cut off: 7 of 5 reads (5/5).
    this.m_num.text = `(${Math.min(cur, times)}/${times})`;
    this.m_num.color = cur >= times ? REACHED_COLOR : OPEN_COLOR;
    this.m_rongyu.text = `${scoreAward}`;
    this.m_yuanbao.text = `${moneyAward}`;
    this.m_view.selectedIndex = status;
  }

  private get rewards(): [cell: ItemGrid, id: number][] {
    return [
      [this.m_item0, HONOUR_ICON],
      [this.m_item1, ItemConst.JIN_BI],
    ];
  }

  /** Asks for the rewards, which fly into the bag. */
  private claim(): void {
    // Nothing flies if the service turns the claim down.
    if (!this.achievement || !MedalService.ins().claim(this.achievement.id)) return;
    // The getter builds a new array on each access, so reversing it in place affects nothing else.
    for (const [cell, id] of this.rewards.reverse()) flyFrom(cell, id);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Button6.URL]: HonorItem;
  }
}
