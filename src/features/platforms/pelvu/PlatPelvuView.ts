import { BaseView } from '../../../core/windows/BaseView';
import { PlatPelvuBinder, type UI_Component11, UI_PlatPelvuView } from '../../../gen/PlatPelvu';
import { GiftState } from '../../../model/platform/gifts';
import { openSite } from '../../../model/platform/openSite';
import { type MemberPelvuRow, PelvuMemberModel } from '../../../model/platform/PelvuMemberModel';
import { PlatService } from '../../../model/platform/PlatService';
import { PelvuPlatEvent } from '../../../model/platform/platEvents';
import { settings } from '../../../net/settings';
import { flyFrom, flyListitemToPackage, showRewards } from '../../../ui/rewards';

/** The types of gifts. Each one has a tab, in this order. */
const GiftType = { titles: 1, gifts: 2, yearly: 3 } as const;
/** Titles of the buttons for gifts that the player can't claim: the membership that each gift needs. */
const JOIN_TITLES = ['开通白金会员', '开通超级会员', '开通年费白金', '开通年费超级'];
/** Kinds of membership (`vastype`) from this number on are super memberships. Lower ones are platinum memberships. */
const FIRST_SUPER = 4;
/** Kinds of membership from this number on are unknown. */
const FIRST_UNKNOWN = 8;

/** The window with the titles and gifts for members of the platform Pelvu. */
export class PlatPelvuView extends BaseView<UI_PlatPelvuView> {
  /** Whether the first tab must still be chosen. */
  private isTabDue = true;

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
    this.isTabDue = true;
    this.scope.on(PelvuPlatEvent.UPDATE_PLATPELVU, this.draw);
    PlatService.ins().sendPelvuInfo();
  }

  private draw(): void {
    const { view } = this;
    const model = PelvuMemberModel.ins();
    view.m_lv.text = membershipText();
    this.showTabs();
    const type = view.m_view.selectedIndex + GiftType.titles;
    const rows = model.getGiftConfig(type);
    if (type === GiftType.titles) this.showTitles(rows);
    else this.showGifts(rows.filter(({ id }) => model.sData.has(id)));
  }

  /** Hides the tabs whose gifts are all claimed. After the window has opened, chooses the first visible tab. */
  private showTabs(): void {
    const { m_view, m_lb0, m_lb1, m_lb2 } = this.view;
    const model = PelvuMemberModel.ins();
    const tabs = [m_lb0, m_lb1, m_lb2];
    for (const [i, tab] of tabs.entries()) {
      const type = i + GiftType.titles;
      tab.m_isred.selectedIndex = model.hasDue(type) ? 1 : 0;
      tab.visible = type === GiftType.yearly || !model.isOver(type);
    }
    if (!this.isTabDue) return;
    // This must come first: the change of the tab calls `draw` again.
    this.isTabDue = false;
    m_view.selectedIndex = tabs.findIndex(({ visible }) => visible);
  }

  private showTitles(rows: readonly MemberPelvuRow[]): void {
    const { m_titleitem0, m_titleitem1, m_titleitem2, m_titleitem3 } = this.view;
    const cells = [m_titleitem0, m_titleitem1, m_titleitem2, m_titleitem3];
    for (const [i, cell] of cells.entries()) {
      const row = rows[i];
      cell.visible = row !== undefined;
      if (!row) continue;
      cell.m_get.selectedIndex = stateOf(row);
      cell.m_getit.title = buttonTitleOf(row, i);
      showRewards(cell.m_items, row.items);
      const fly = () => flyFrom(cell.m_getit, row.items[0]?.[0] ?? 0);
      cell.m_getit.setClick(this, () => claim(row, fly));
    }
  }

  private showGifts(rows: readonly MemberPelvuRow[]): void {
    const list = this.view.m_list;
    list.itemRenderer = (i, cell) => this.showGift(cell, rows[i], i);
    list.numItems = rows.length;
  }

  private showGift(cell: UI_Component11, row: MemberPelvuRow, i: number): void {
    const state = stateOf(row);
    cell.m_get.selectedIndex = state;
    cell.m_getit.title = buttonTitleOf(row, i);
    cell.m_getit.m_isred.selectedIndex = state === GiftState.due ? 1 : 0;
    showRewards(cell.m_items, row.items);
    const fly = () => flyListitemToPackage(cell.m_items, row.items);
    cell.m_getit.setClick(this, () => claim(row, fly));
  }
}

/** The player's membership in words. */
function membershipText(): string {
  const { vastype, isyear } = PelvuMemberModel.ins();
  if (vastype < 1 || vastype >= FIRST_UNKNOWN) return '无';
  return `${vastype < FIRST_SUPER ? '白金' : '超级'}${isyear ? '年费' : ''}会员`;
}

/** The state of a gift, as a value of `GiftState`. */
const stateOf = ({ id }: MemberPelvuRow): number => PelvuMemberModel.ins().sData.get(id) ?? GiftState.closed;

const buttonTitleOf = (row: MemberPelvuRow, i: number): string =>
  stateOf(row) === GiftState.closed ? (JOIN_TITLES[i] ?? '') : '领取';

/**
 * Claims a gift and calls `fly`, which lets it fly to the bag. If the player's membership is too low for the gift, opens
 * the page where he can buy a better one.
 */
function claim(row: MemberPelvuRow, fly: () => void): void {
  if (stateOf(row) === GiftState.closed) {
    PelvuMemberModel.ins().openWeb();
    return;
  }
  const wasSent = PlatService.ins().sendPelvuGetReward(row.id);
  if (wasSent) fly();
}
