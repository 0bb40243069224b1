import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import type { UI_talkPanel } from '../../../gen/TalkNpc';
import type { Cost } from '../../../model/item/cost';
import { itemOf } from '../../../model/item/SItem';
import { TreasuryModel, type TreasuryRow } from '../../../model/map/TreasuryModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { canPay, showNeed, tellAndShowWays } from '../../../ui/costs';
import { TreasuryService } from './TreasuryService';

// The items that stand for money.
const INGOTS = 1_019_095;
const BOUND_INGOTS = 1_019_096;
/** How a cost is shown: "*50", in green if the player can pay it, otherwise in red. */
const COST_LOOK = { needOnly: true, prefix: '*', colors: ['#00FF00', '#FF0000'] } as const;

/** The ingots that the player can pay with. Bound and unbound ones can't be added together. */
function usableIngots(): number {
  const { ingot, bind_ingot } = RoleModel.ins().info;
  return Math.max(ingot, bind_ingot);
}

/**
 * The page of the talk with the treasury's NPCs. The NPC outside lets the player in; the one inside lets him go to the
 * next layer, or out after the last one.
 */
export class TreasuryPage {
  private isOutside = false;
  /** The ingots that the next layer costs. */
  private price: Cost = [INGOTS, 0];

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
    this.price = [INGOTS, row?.cost ?? 0];
    if (row) this.showCost(row);
  }

  private showCost({ item: [id, count], cost }: TreasuryRow): void {
    const { view } = this;
    view.m_costItem.setData(itemOf(id, count));
    view.m_costItem1.setData(itemOf(BOUND_INGOTS, cost));
    if (ConfigData.ins().ItemCfg[id]) showNeed(view.m_costLb, [id, count], COST_LOOK);
    showNeed(view.m_costLb1, this.price, { ...COST_LOOK, has: usableIngots });
    view.m_costItem1.visible = cost > 0;
    view.m_costLb1.visible = cost > 0;
  }

  private enterOrLeave(): void {
    if (!this.isOutside) TreasuryService.ins().leave();
    else if (this.canPay('元宝不足，请前往获取')) TreasuryService.ins().enter();
  }

  private goDown(): void {
    if (this.canPay('道具不足，请前往获取')) TreasuryService.ins().goDown();
  }

  /** Whether the player has enough ingots. If not, tells him so, and where he gets them. */
  private canPay(refusal: string): boolean {
    return canPay([this.price], tellAndShowWays(refusal), usableIngots);
  }
}
