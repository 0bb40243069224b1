import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import type { UI_talkPanel } from '../../../gen/TalkNpc';
import { BagModel } from '../../../model/item/BagModel';
import { itemOf } from '../../../model/item/SItem';
import { TreasuryModel, type TreasuryRow } from '../../../model/map/TreasuryModel';
import { RoleModel } from '../../../model/role/RoleModel';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { tellAndShowWays } from '../../../ui/costs';
import { TipManager } from '../../../ui/tips/TipManager';
import { TreasuryService } from './TreasuryService';

const [INGOTS, BOUND_INGOTS] = [1_019_095, 1_019_096];
const [ENOUGH, TOO_LITTLE] = ['#00FF00', '#FF0000'];

/** The way into the treasury, and down to its next layer: a page of whichever window somebody talks in. */
export class TreasuryPage {
  private isOutside = false;
  /** What the player has too little of; 0 for nothing. */
  private lacking = 0;

  constructor(
    private readonly view: UI_talkPanel,
    close: () => void,
  ) {
    view.m_optBtn.setClick(this, this.pass);
    view.m_nextBtn.setClick(this, this.goDown);
    view.m_cancelBtn.setClick(this, close);
  }

  show(npc: number): void {
    const { view } = this;
    this.lacking = 0;
    this.isOutside = npc === GConst.TreasuryOutsideNPC;
    const layer = this.isOutside ? 1 : TreasuryModel.ins().curLayer + 1;
    const row = ConfigData.ins().ImperialTreasures[layer];
    const goesDown = !this.isOutside && row !== undefined;
    for (const part of [view.m_costItem, view.m_costLb, view.m_costItem1, view.m_costLb1])
      part.visible = this.isOutside || goesDown;
    view.m_cancelBtn.visible = view.m_nextBtn.visible = goesDown;
    view.m_optBtn.visible = !goesDown;
    view.m_optBtn.text = this.isOutside ? '进入' : '退出';
    if (row) this.showCost(row);
  }

  private showCost({ item: [id, num], cost }: TreasuryRow): void {
    const { view } = this;
    const { ingot, bind_ingot } = RoleModel.ins().info;
    (view.m_costItem as ItemGrid).setData(itemOf(id, num));
    (view.m_costItem1 as ItemGrid).setData(itemOf(BOUND_INGOTS, cost));
    const mark = (label: { text: string; color: string }, count: number, has: boolean) => {
      label.text = `*${count}`;
      label.color = has ? ENOUGH : TOO_LITTLE;
    };
    const hasItem = BagModel.ins().getItemCount(id) >= num;
    if (ConfigData.ins().ItemCfg[id]) mark(view.m_costLb, num, hasItem);
    // One of both purses pays it all.
    const hasIngots = bind_ingot >= cost || ingot >= cost;
    mark(view.m_costLb1, cost, hasIngots);
    view.m_costItem1.visible = view.m_costLb1.visible = cost > 0;
    if (!hasIngots) this.lacking = INGOTS;
  }

  private pass(): void {
    if (!this.isOutside) {
      TreasuryService.ins().leave();
    } else if (this.lacking) {
      tellAndShowWays('元宝不足，请前往获取')(this.lacking);
    } else {
      TreasuryService.ins().enter();
    }
  }

  private goDown(): void {
    if (this.lacking) {
      notices.tip('道具不足，请前往获取');
      TipManager.ins().showObtainAlert(this.lacking);
    } else {
      TreasuryService.ins().goDown();
    }
  }
}
