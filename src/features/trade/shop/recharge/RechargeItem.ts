import { UI_Component1 } from '../../../../gen/Shop';
import type { RechargePack } from './RechargeModel';

/** A row with up to four packs of ingots. */
export class RechargeItem extends UI_Component1 {
  /** `wereCharged` says for each pack whether the player has bought it before. */
  setData(packs: readonly RechargePack[], wereCharged: readonly boolean[]): void {
    for (const [i, cell] of [this.m_goods1, this.m_goods2, this.m_goods3, this.m_goods4].entries()) {
      cell.visible = i < packs.length;
      if (packs[i]) cell.setData(packs[i], wereCharged[i]);
    }
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component1.URL]: RechargeItem;
  }
}
