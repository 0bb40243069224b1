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

// The items that stand for money.
const INGOTS = 1_019_095;
const BOUND_INGOTS = 1_019_096;
/** Colours of a cost that the player can pay, and of one that he can't. */
const CostColor = { enough: '#00FF00', tooLow: '#FF0000' } as const;

/**
 * The page of the talk with the treasury's NPCs. The NPC outside lets the player in; the one inside lets him go to the
 * next layer, or out after the last one.
 */
export class TreasuryPage {
  private isOutside = false;
  /** Id of the item of which the player has too little to pay; 0 if he has enough. */
  private missingItem = 0;

  constructor(
    private readonly view: UI_talkPanel,
    close: () => void,
  ) {
    view.m_optBtn.setClick(this, this.enterOrLeave);
    view.m_nextBtn.setClick(this, this.goDown);
    view.m_cancelBtn.setClick(this, close);
  }

  show(npc: number): void {
    const { view } = this;
    this.missingItem = 0;
    this.isOutside = npc === GConst.TreasuryOutsideNPC;
    const nextLayer = this.isOutside ? 1 : TreasuryModel.ins().curLayer + 1;
    const row = ConfigData.ins().ImperialTreasures[nextLayer];
    const canGoDown = !this.isOutside && row !== undefined;
    for (const part of [view.m_costItem, view.m_costLb, view.m_costItem1, view.m_costLb1])
      part.visible = this.isOutside || canGoDown;
    view.m_cancelBtn.visible = canGoDown;
    view.m_nextBtn.visible = canGoDown;
    view.m_optBtn.visible = !canGoDown;
    view.m_optBtn.text = this.isOutside ? '进入' : '退出';
    if (row) this.showCost(row);
  }

  private showCost({ item: [id, count], cost }: TreasuryRow): void {
    const { view } = this;
    const { ingot, bind_ingot } = RoleModel.ins().info;
    (view.m_costItem as ItemGrid).setData(itemOf(id, count));
    (view.m_costItem1 as ItemGrid).setData(itemOf(BOUND_INGOTS, cost));
    const hasItem = BagModel.ins().getItemCount(id) >= count;
    if (ConfigData.ins().ItemCfg[id]) showCount(view.m_costLb, count, hasItem);
    // Bound and unbound ingots can't be added together to pay.
    const hasIngots = bind_ingot >= cost || ingot >= cost;
    showCount(view.m_costLb1, cost, hasIngots);
    view.m_costItem1.visible = cost > 0;
    view.m_costLb1.visible = cost > 0;
    if (!hasIngots) this.missingItem = INGOTS;
  }

  private enterOrLeave(): void {
    if (!this.isOutside) TreasuryService.ins().leave();
    else if (this.missingItem) tellAndShowWays('元宝不足，请前往获取')(this.missingItem);
    else TreasuryService.ins().enter();
  }

  private goDown(): void {
    if (this.missingItem) {
      notices.tip('道具不足，请前往获取');
      TipManager.ins().showObtainAlert(this.missingItem);
    } else {
      TreasuryService.ins().goDown();
    }
  }
}

function showCount(label: { text: string; color: string }, count: number, isEnough: boolean): void {
  label.text = `*${count}`;
  label.color = isEnough ? CostColor.enough : CostColor.tooLow;
}
