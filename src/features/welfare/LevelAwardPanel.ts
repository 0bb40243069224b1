import { GrowEvent } from '../../core/events/GrowEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Panel } from '../../core/windows/Panel';
import { UI_View } from '../../gen/Benefits';
import { MyDetailService } from '../../model/role/MyDetailService';
import { M2666Server } from '../../net/M2666Server';
import { BenefitsModel } from './BenefitsModel';

/** After these events, the list of gifts is drawn again. */
const UPDATE_EVENTS = [
  MyDetailService.MYDETAIL_INFO_UPDATE,
  operationEvents.GRADEGIFT_RECEIVE_REWARD,
  GrowEvent.UPDATE_ZHUANSHENG_PROP,
];

/** The page with the gifts that players get for reaching a level or a reincarnation level. */
export class LevelAwardPanel extends Panel(UI_View) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_targetList.itemRenderer = (i, cell) => cell.setData(BenefitsModel.ins().levelAwardArr[i]);
  }

  override onShown(): void {
    for (const event of UPDATE_EVENTS) this.scope.on(event, this.updateList);
    this.scope.on(operationEvents.PLAYER_LEVEL_UP, () => this.updateList());
    M2666Server.ins().ask(142, 1);
    this.updateList();
  }

  updateList(): void {
    this.m_targetList.numItems = BenefitsModel.ins().levelAwardArr.length;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_View.URL]: LevelAwardPanel;
  }
}
