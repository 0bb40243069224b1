import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { ResUrl } from '../../../core/ResUrl';
import { BaseView } from '../../../core/windows/BaseView';
import { PlatRuvoBinder, UI_Ruvomember, type UI_zzitem } from '../../../gen/PlatRuvo';
import type { Cost } from '../../../model/item/cost';
import { itemOf } from '../../../model/item/SItem';
import { isClaimed } from '../../../model/platform/gifts';
import { openSite } from '../../../model/platform/openSite';
import { PlatService } from '../../../model/platform/PlatService';
import { RuvoHallEvent } from '../../../model/platform/platEvents';
import { RuvoHallModel, type RuvoMemberRow } from '../../../model/platform/RuvoHallModel';
import { settings } from '../../../net/settings';
import { askToPay, paymentQuestion } from '../../../ui/costs';

/** Pages of the layout of an offer, by what the player can do with it. */
const State = {
  /** The player is no member. */
  notMember: 0,
  /** His membership level is too low. */
  levelTooLow: 1,
  available: 2,
  claimed: 3,
} as const;
/** Pages of the layout of an offer, by its kind. */
const Kind = { title: 0, gift: 1, purchase: 2 } as const;
/** The `type` of offers that are free. */
const FREE = 1;
/** Index of the first page for gifts, and of the first page for purchases. */
const FIRST_PAGES = [0, 3];

/** The window with the gifts and offers for members of the platform Ruvo. */
export class RuvoMemberView extends BaseView<UI_Ruvomember> {
  constructor() {
    super(UI_Ruvomember);
    PlatRuvoBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_trans.onClick(this, openMemberPage);
    this.view.m_view.listen('change', this, this.showFirstPage);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(RuvoHallEvent.RUVO_HALL_SARDO_INFO, this.draw);
    this.draw();
  }

  /** Shows the first page after the player has switched between gifts and purchases. */
  private showFirstPage(): void {
    const { m_view, m_page } = this.view;
    m_page.selectedIndex = FIRST_PAGES[m_view.selectedIndex] ?? 0;
  }

  private draw(): void {
    const { view } = this;
    const { memberlevel, memberReds } = RuvoHallModel.ins();
    view.m_level.text = `${memberlevel}`;
    view.m_member.selectedIndex = memberlevel > 0 ? 0 : 1;
    for (const [i, tab] of [view.m_btn0, view.m_btn1, view.m_btn2].entries())
      tab.m_isred.selectedIndex = memberReds[i] ? 1 : 0;
    // The cells are named by their offers: `m_p0` is for the offer with the id 1.
    const cells = view as unknown as Record<string, UI_zzitem | undefined>;
    for (const row of Object.values(ConfigData.ins().RuvoMember)) {
      const cell = cells[`m_p${row.id - 1}`];
      if (cell) this.showOffer(cell, row);
    }
  }

  private showOffer(cell: UI_zzitem, row: RuvoMemberRow): void {
    const isFree = row.type === FREE;
    const state = stateOf(row);
    cell.m_state.selectedIndex = state;
    cell.m_icon.url = `ui://PlatRuvo/${row.id - 1}`;
    cell.m_battle.text = isFree && row.battle > 0 ? `战斗力：${row.battle}` : '';
    cell.m_des.text = isFree ? '' : `Ruvo会员${row.level[0]}~${row.level[1]}级可购买`;
    cell.m_sprice.text = `${row.sprice}`;
    cell.m_cprice.text = `${row.cprice}`;
    if (state === State.available) cell.m_btn.title = isFree ? '领取' : '购买';
    cell.m_btn.setClick(this, () => this.onOfferClick(row));
    if (isFree && row.iconid > 0) showTitle(cell, row);
    else showItem(cell, row);
  }

  /** Claims or buys an offer. If the player can't have it yet, opens the page about the membership. */
  private onOfferClick(row: RuvoMemberRow): void {
    const claim = () => PlatService.ins().sendRuvoMemberGetReward(row.id);
    if (stateOf(row) !== State.available) {
      openMemberPage();
      return;
    }
    if (row.type === FREE) {
      claim();
      return;
    }
    const price: Cost = [ItemConst.YUAN_BAO, row.cprice];
    askToPay(this, price, paymentQuestion(price, `购买${itemRowOf(row).name1}`), claim);
  }
}

/** Shows an offer that contains a title for the player. */
function showTitle(cell: UI_zzitem, { iconid, hp, item: [item] }: RuvoMemberRow): void {
  cell.m_type.selectedIndex = Kind.title;
  cell.m_name1.text = '';
  cell.m_awarddes.text = `属性：${hp > 0 ? `生命+${hp}` : ''}`;
  cell.m_titleicon.url = ResUrl.getTitleImg(iconid);
  cell.m_item.visible = false;
  if (item) cell.m_item.setData(itemOf(...item));
}

/** Shows an offer that contains an item. */
function showItem(cell: UI_zzitem, row: RuvoMemberRow): void {
  const [item] = row.item;
  const { name1, description } = itemRowOf(row);
  cell.m_type.selectedIndex = row.type === FREE ? Kind.gift : Kind.purchase;
  cell.m_name1.text = name1;
  cell.m_awarddes.text = description;
  cell.m_titleicon.url = '';
  cell.m_item.visible = item !== undefined;
  if (item) cell.m_item.setData(itemOf(...item));
}

/** Name and description of the item in an offer; empty texts if it has none. */
function itemRowOf({ item: [item] }: RuvoMemberRow): { name1: string; description: string } {
  const { name1 = '', description = '' } = ConfigData.ins().ItemCfg[item?.[0] ?? 0] ?? {};
  return { name1, description };
}

/** The state of an offer, as a value of `State`. */
function stateOf(row: RuvoMemberRow): number {
  const { memberFlag, memberlevel } = RuvoHallModel.ins();
  if (isClaimed(memberFlag, row)) return State.claimed;
  if (memberlevel === 0) return State.notMember;
  return memberlevel >= row.level[0] ? State.available : State.levelTooLow;
}

/** Opens the platform's page about its membership. */
const openMemberPage = () => openSite(settings.sites.ruvoMember);
