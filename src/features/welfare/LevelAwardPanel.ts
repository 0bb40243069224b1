import { UI_View } from '../../gen/Benefits';
import { M2666Server } from '../../net/M2666Server';
import { BenefitsModel } from './BenefitsModel';
import type { LevelItem } from './LevelItem';

/** Gifts for levels and turns. */
export class LevelAwardPanel extends UI_View {
  initPanel(): void {
    this.m_targetList.itemRenderer = (i, cell) =>
      (cell as LevelItem).setData(BenefitsModel.ins().levelAwardArr[i]);
  }

  updatePanel(): void {
    M2666Server.ins().reqCMD2666(142, 1);
    this.updateList();
  }

  updateList(): void {
    const { isShow, levelAwardArr } = BenefitsModel.ins();
    if (isShow) this.m_targetList.numItems = levelAwardArr.length;
  }
}
