import { notices } from '../../../core/notices';
import { BaseView } from '../../../core/windows/BaseView';
import { PlatRuvoBinder, UI_RuvoSardo, type UI_sardoskin1 } from '../../../gen/PlatRuvo';
import { GiftState } from '../../../model/platform/gifts';
import { openSite } from '../../../model/platform/openSite';
import { PlatService } from '../../../model/platform/PlatService';
import { RuvoHallEvent } from '../../../model/platform/platEvents';
import { HallGift, RuvoHallModel, type RuvoPlatRow } from '../../../model/platform/RuvoHallModel';
import { settings } from '../../../net/settings';
import { flyListitemToPackage, showRewards } from '../../../ui/rewards';

const [GREEN, RED] = ['#00ff00', '#FF0000'];
const coloured = (color: string, text: string) => `<font color='${color}'>${text}</font>`;

/** Gifts for the platform's paying members. */
export class RuvoSardoView extends BaseView<UI_RuvoSardo> {
  constructor() {
    super(UI_RuvoSardo);
    this.modal = true;
    PlatRuvoBinder.bindAll();
  }

  override InitUI(): void {
    const { m_gift, m_trans, m_level } = this.view;
    for (const button of [m_gift, m_trans, m_level])
      button.onClick(this, () => openSite(settings.sites.ruvoSardo));
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(RuvoHallEvent.RUVO_HALL_SARDO_INFO, this.draw);
    this.draw();
  }

  private draw(): void {
    const { view } = this;
    const model = RuvoHallModel.ins();
    const { sardolevel, sardoReds } = model;
    view.m_des.text =
      sardolevel > 0 ? coloured(GREEN, `超级会员VIP${sardolevel}`) : coloured(RED, '您尚未成为超级会员');
    for (const [i, tab] of [view.m_red1, view.m_red2].entries())
      tab.m_isred.selectedIndex = sardoReds[i] ? 1 : 0;
    const slots = [view.m_item0, view.m_item1, view.m_item2, view.m_item3, view.m_item4, view.m_item5];
    const rows = [...model.getCfgDataArr(HallGift.sardo), ...model.getCfgDataArr(HallGift.sardoMonth)];
    for (const [i, slot] of slots.entries()) {
      slot.visible = i < rows.length;
      if (rows[i]) this.showGift(slot, rows[i]);
    }
  }

  private showGift(slot: UI_sardoskin1, row: RuvoPlatRow): void {
    const model = RuvoHallModel.ins();
    const open = model.isReached(row) ? GiftState.due : GiftState.closed;
    const state = model.isClaimed(row) ? GiftState.claimed : open;
    slot.m_state.selectedIndex = state;
    slot.m_needdes.text = `成为萨朵会员${coloured(GREEN, `VIP${row.parameters}`)}可领取`;
    showRewards(slot.m_list, row.items);
    slot.m_getBtn.m_isred.selectedIndex = state === GiftState.due ? 1 : 0;
    slot.m_getBtn.setClick(this, () => {
      if (state === GiftState.closed) {
        notices.tip('您的萨朵会员等级不足，请升级。');
        return;
      }
      if (PlatService.ins().sendRuvoHallGetReward(row.id)) flyListitemToPackage(slot.m_list, row.items);
    });
  }
}
