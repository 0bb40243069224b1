import { BaseView } from '../../../core/windows/BaseView';
import { PlatPelvuBinder, type UI_Component11, type UI_itt1, UI_PlatPelvuView } from '../../../gen/PlatPelvu';
import { GiftState } from '../../../model/platform/gifts';
import { openSite } from '../../../model/platform/openSite';
import { type MemberPelvuRow, PelvuMemberModel } from '../../../model/platform/PelvuMemberModel';
import { PlatService } from '../../../model/platform/PlatService';
import { PelvuPlatEvent } from '../../../model/platform/platEvents';
import { settings } from '../../../net/settings';
import { flyFrom, flyListitemToPackage, showRewards } from '../../../ui/rewards';

const [TITLES, GIFTS, YEARLY] = [1, 2, 3];
const TO_JOIN = ['开通白金会员', '开通超级会员', '开通年费白金', '开通年费超级'];
/** Kinds of membership from here on are the higher one; those above aren't known. */
const [SUPER, UNKNOWN] = [4, 8];

function membership(): string {
  const { vastype, isyear } = PelvuMemberModel.ins();
  if (vastype < 1 || vastype >= UNKNOWN) return '无';
  return `${vastype < SUPER ? '白金' : '超级'}${isyear ? '年费' : ''}会员`;
}

/** Titles and gifts for members of the platform. */
export class PlatPelvuView extends BaseView<UI_PlatPelvuView> {
  private isFirst = true;

  constructor() {
    super(UI_PlatPelvuView);
    this.modal = true;
    PlatPelvuBinder.bindAll();
  }

  override InitUI(): void {
    const { m_view, m_link, m_many } = this.view;
    m_link.onClick(this, () => PelvuMemberModel.ins().openWeb());
    m_many.onClick(this, () => openSite(settings.sites.pelvuRights));
    m_view.listen('change', this, this.draw);
    this.center(true);
  }

  override onShown(): void {
    this.isFirst = true;
    this.scope.on(PelvuPlatEvent.UPDATE_PLATPELVU, this.draw);
    PlatService.ins().sendPelvuInfo();
  }

  private draw(): void {
    const { view, isFirst } = this;
    const model = PelvuMemberModel.ins();
    view.m_lv.text = membership();
    for (const [i, tab] of [view.m_lb0, view.m_lb1, view.m_lb2].entries()) {
      const type = TITLES + i;
      tab.m_isred.selectedIndex = model.hasDue(type) ? 1 : 0;
      tab.visible = type === YEARLY || !model.isOver(type);
    }
    this.isFirst = false;
    const shown = view.m_lb0.visible ? TITLES : view.m_lb1.visible ? GIFTS : YEARLY;
    if (isFirst) view.m_view.selectedIndex = shown - TITLES;
    const rows = model.getGiftConfig(TITLES + view.m_view.selectedIndex);
    if (view.m_view.selectedIndex === 0) this.showTitles(rows);
    else this.showGifts(rows.filter(({ id }) => model.sData.has(id)));
  }

  private showTitles(rows: readonly MemberPelvuRow[]): void {
    const { view } = this;
    const slots = [view.m_titleitem0, view.m_titleitem1, view.m_titleitem2, view.m_titleitem3];
    for (const [i, slot] of (slots as UI_itt1[]).entries()) {
      slot.visible = i < rows.length;
      const row = rows[i];
      if (!row) continue;
      slot.m_get.selectedIndex = stateOf(row);
      slot.m_getit.title = labelOf(row, i);
      showRewards(slot.m_items, row.items);
      slot.m_getit.setClick(this, () => this.claim(row, () => flyFrom(slot.m_getit, row.items[0]?.[0] ?? 0)));
    }
  }

  private showGifts(rows: readonly MemberPelvuRow[]): void {
    const { m_list: list } = this.view;
    list.itemRenderer = (i, cell) => {
      const item = cell as UI_Component11;
      const row = rows[i];
      item.m_get.selectedIndex = stateOf(row);
      item.m_getit.title = labelOf(row, i);
      item.m_getit.m_isred.selectedIndex = stateOf(row) === GiftState.due ? 1 : 0;
      showRewards(item.m_items, row.items);
      item.m_getit.setClick(this, () => this.claim(row, () => flyListitemToPackage(item.m_items, row.items)));
    };
    list.numItems = rows.length;
  }

  private claim(row: MemberPelvuRow, fly: () => void): void {
    if (stateOf(row) === GiftState.closed) {
      PelvuMemberModel.ins().openWeb();
      return;
    }
    if (PlatService.ins().sendPelvuGetReward(row.id)) fly();
  }
}

const stateOf = ({ id }: MemberPelvuRow): number => PelvuMemberModel.ins().sData.get(id) ?? GiftState.closed;

/** A closed gift names the membership that opens it. */
const labelOf = (row: MemberPelvuRow, place: number): string =>
  stateOf(row) === GiftState.closed ? (TO_JOIN[place] ?? '') : '领取';
