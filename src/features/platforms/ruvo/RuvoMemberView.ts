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
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { askToPay, paymentQuestion } from '../../../ui/costs';

const State = { guest: 0, low: 1, due: 2, claimed: 3 } as const;
const Kind = { title: 0, gift: 1, purchase: 2 } as const;
const GIFT = 1;
/** The first page of gifts, and the first of purchases. */
const FIRST_PAGES = [0, 3];

/** What members of the platform are given, and what they may buy. */
export class RuvoMemberView extends BaseView<UI_Ruvomember> {
  constructor() {
    super(UI_Ruvomember);
    PlatRuvoBinder.bindAll();
  }

  override InitUI(): void {
    const { m_view, m_page, m_trans } = this.view;
    m_trans.onClick(this, openActivity);
    m_view.listen('change', this, () => {
      m_page.selectedIndex = FIRST_PAGES[m_view.selectedIndex] ?? 0;
    });
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(RuvoHallEvent.RUVO_HALL_SARDO_INFO, this.draw);
    this.draw();
  }

  private draw(): void {
    const { view } = this;
    const { memberlevel, memberReds } = RuvoHallModel.ins();
    view.m_level.text = `${memberlevel}`;
    view.m_member.selectedIndex = memberlevel > 0 ? 0 : 1;
    for (const [i, tab] of [view.m_btn0, view.m_btn1, view.m_btn2].entries())
      tab.m_isred.selectedIndex = memberReds[i] ? 1 : 0;
    const slots = view as unknown as Record<string, UI_zzitem | undefined>;
    for (const row of Object.values(ConfigData.ins().RuvoMember)) {
      const slot = slots[`m_p${row.id - 1}`];
      if (slot) this.showOffer(slot, row);
    }
  }

  private showOffer(slot: UI_zzitem, row: RuvoMemberRow): void {
    const [lowest, highest] = row.level;
    const [gift] = row.item;
    const { description = '', name1 = '' } = ConfigData.ins().ItemCfg[gift?.[0] ?? 0] ?? {};
    const isTitle = row.type === GIFT && row.iconid > 0;
    const state = stateOf(row);
    slot.m_state.selectedIndex = state;
    slot.m_type.selectedIndex = isTitle ? Kind.title : row.type === GIFT ? Kind.gift : Kind.purchase;
    slot.m_name1.text = isTitle ? '' : name1;
    slot.m_awarddes.text = isTitle ? `属性：${row.hp > 0 ? `生命+${row.hp}` : ''}` : description;
    slot.m_titleicon.url = isTitle ? ResUrl.getTitleImg(row.iconid) : '';
    slot.m_battle.text = row.type === GIFT && row.battle > 0 ? `战斗力：${row.battle}` : '';
    slot.m_des.text = row.type === GIFT ? '' : `Ruvo会员${lowest}~${highest}级可购买`;
    slot.m_sprice.text = `${row.sprice}`;
    slot.m_cprice.text = `${row.cprice}`;
    if (state === State.due) slot.m_btn.title = row.type === GIFT ? '领取' : '购买';
    slot.m_icon.url = `ui://PlatRuvo/${row.id - 1}`;
    slot.m_item.visible = !isTitle && gift !== undefined;
    if (gift) (slot.m_item as ItemGrid).setData(itemOf(...gift));
    slot.m_btn.setClick(this, () => {
      const price: Cost = [ItemConst.YUAN_BAO, row.cprice];
      const claim = () => PlatService.ins().sendRuvoMemberGetReward(row.id);
      if (state !== State.due) openActivity();
      else if (row.type === GIFT) claim();
      else askToPay(this, price, paymentQuestion(price, `购买${name1}`), claim);
    });
  }
}

function stateOf(row: RuvoMemberRow): number {
  const { memberFlag, memberlevel } = RuvoHallModel.ins();
  if (isClaimed(memberFlag, row)) return State.claimed;
  if (memberlevel === 0) return State.guest;
  return memberlevel >= row.level[0] ? State.due : State.low;
}

const openActivity = () => openSite(settings.sites.ruvoMember);
