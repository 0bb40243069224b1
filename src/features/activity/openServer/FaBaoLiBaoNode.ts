/*
 * Draws one gift pack and how much of its limit is used up. The node stores nothing: it reads the
 * bought count from ServerStartActModel on each call, so it shows a purchase only after the panel
 * calls setLiBaoData again.
 */
import { ColorConst } from '../../../core/ColorConst';
import { UI_FaBaoLiBaoNode } from '../../../gen/ServerStart';
import { itemOf } from '../../../model/item/SItem';
import { showRewards } from '../../../ui/rewards';
import { CostType, type GiftPackRow, ServerStartActModel } from './ServerStartActModel';

/** A gift pack that the player can buy, with its contents. */
export class FaBaoLiBaoNode extends UI_FaBaoLiBaoNode {
  setLiBaoData(pack: GiftPackRow, buy: () => void): void {
    const { id, name, reward, limit, cost, costType } = pack;
    // The first reward stands for the pack itself, the others for its contents: three entries put
    // one into m_item and two into m_list. With no entries, m_item gets null.
    const [packItem, ...contents] = reward;
    const model = ServerStartActModel.ins();
    const bought = model.getLiBaoBuyNum(id);
    const isSoldOut = model.isSoldOut(pack);
    this.m_nameTxt.text = name;
    this.m_item.setData(packItem ? itemOf(packItem[0]) : null);
    showRewards(this.m_list, contents);
    this.m_c1.selectedIndex = limit > 0 ? 1 : 0;
    this.m_c2.selectedIndex = isSoldOut ? 1 : 0;
    this.m_c3.selectedIndex = costType === CostType.gold ? 1 : 0;
    const color = isSoldOut ? ColorConst.UI_GREEN : ColorConst.UI_RED;
    this.m_msgTxt.text = `限购<font color='${color}'>${bought}/${limit}</font>个`;
    this.m_ybTxt.text = `${cost}`;
    this.m_buyBtn.setClick(this, buy);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FaBaoLiBaoNode.URL]: FaBaoLiBaoNode;
  }
}
