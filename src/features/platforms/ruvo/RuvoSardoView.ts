/*
 * Draws the gifts that depend on the player's Sardo level, and sends a request when he claims one.
 * The level, the red dots and the rows of the gifts are read from `RuvoHallModel` on every draw,
 * so a redraw after `RUVO_HALL_SARDO_INFO` is enough to show a change. `draw` fills the cells,
 * `stateOf` decides how a gift looks, and `claim` asks `stateOf` again at the click, before
 * anything is sent.
 */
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

const GREEN = '#00ff00';
const RED = '#FF0000';
const colored = (color: string, text: string) => `<font color='${color}'>${text}</font>`;

/** The window with the gifts for Sardo members of the platform Ruvo. */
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
    // Shows what the model holds already; the event covers only later changes.
    this.draw();
  }

  private draw(): void {
    const { view } = this;
    const model = RuvoHallModel.ins();
    const { sardolevel, sardoReds } = model;
    view.m_des.text =
      sardolevel > 0 ? colored(GREEN, `超级会员VIP${sardolevel}`) : colored(RED, '您尚未成为超级会员');
    view.m_red1.m_isred.selectedIndex = sardoReds[0] ? 1 : 0;
    view.m_red2.m_isred.selectedIndex = sardoReds[1] ? 1 : 0;
    const cells = [view.m_item0, view.m_item1, view.m_item2, view.m_item3, view.m_item4, view.m_item5];
    // Cells are filled by position, so the order matters: with four rows of `sardo`, `m_item4`
    // gets the first row of `sardoMonth`. A cell without a row is hidden, and rows after the sixth
    // aren't shown.
    const rows = [...model.getCfgDataArr(HallGift.sardo), ...model.getCfgDataArr(HallGift.sardoMonth)];
    for (const [i, cell] of cells.entries()) {
      const row = rows[i];
      cell.visible = row !== undefined;
      if (row) this.showGift(cell, row);
    }
  }

  private showGift(cell: UI_sardoskin1, row: RuvoPlatRow): void {
    const state = stateOf(row);
    cell.m_state.selectedIndex = state;
    cell.m_needdes.text = `成为萨朵会员${colored(GREEN, `VIP${row.parameters}`)}可领取`;
    showRewards(cell.m_list, row.items);
    cell.m_getBtn.m_isred.selectedIndex = state === GiftState.due ? 1 : 0;
    cell.m_getBtn.setClick(this, () => claim(cell, row));
  }
}

/** The state of a gift, as a value of `GiftState`. */
function stateOf(row: RuvoPlatRow): number {
  const model = RuvoHallModel.ins();
  // Checked first, so that a claimed gift stays claimed even if the player no longer reaches its
  // level.
  if (model.isClaimed(row)) return GiftState.claimed;
  return model.isReached(row) ? GiftState.due : GiftState.closed;
}

/** Claims the gift of a cell, and lets it fly to the bag. */
function claim(cell: UI_sardoskin1, row: RuvoPlatRow): void {
  if (stateOf(row) === GiftState.closed) {
    notices.tip('您的萨朵会员等级不足，请升级。');
    return;
  }
  // The items fly as soon as the request is sent, without waiting for the server's answer. If
  // nothing was sent, nothing flies.
  const wasSent = PlatService.ins().sendRuvoHallGetReward(row.id);
  if (wasSent) flyListitemToPackage(cell.m_list, row.items);
}
