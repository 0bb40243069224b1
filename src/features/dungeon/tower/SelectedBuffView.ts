/*
 * Draws the summed buffs that `TowerModel` holds, one row for each effect, then asks the server
 * for them. Each `GET_SINGLE_BUFF_INFO` draws the rows again.
 */
import { TowerEvent } from '../../../core/events/TowerEvent';
import { ResUrl } from '../../../core/ResUrl';
import { BaseView } from '../../../core/windows/BaseView';
import { TowerBinder, UI_SelectedBuffView } from '../../../gen/Tower';
import { buffText, TowerModel } from './TowerModel';
import { TowerService } from './TowerService';

/** Lists the buffs that the player has chosen in the tower. */
export class SelectedBuffView extends BaseView<UI_SelectedBuffView> {
  constructor() {
    super(UI_SelectedBuffView);
    TowerBinder.bindAll();
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(TowerEvent.GET_SINGLE_BUFF_INFO, this.fill);
    this.fill();
    TowerService.ins().askForBuffs();
  }

  private fill(): void {
    const buffs = TowerModel.ins().singleBuffArr;
    this.view.m_none.visible = buffs.length === 0;
    this.view.m_list.itemRenderer = (i, cell) => {
      const { m_icon, m_text } = cell;
      m_icon.url = ResUrl.getBuffUrl(buffs[i].sameType);
      // Buffs with the same `sameType` share a row: "攻击提高5%" and "攻击提高10%" are split at their
      // numbers, and show as "攻击提高15%".
      m_text.text = buffText(buffs[i]);
    };
    this.view.m_list.numItems = buffs.length;
  }
}
