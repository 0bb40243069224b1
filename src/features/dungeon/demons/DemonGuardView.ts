import { ColorConst } from '../../../core/ColorConst';
import { ConfigData } from '../../../core/ConfigData';
import { KillDemonEvent } from '../../../core/events/KillDemonEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { KillDemonBinder, UI_DemonGuardView } from '../../../gen/KillDemon';
import { BagModel } from '../../../model/item/BagModel';
import { ItemEvent } from '../../../model/item/events';
import { itemOf } from '../../../model/item/SItem';
import { KillDemonModel, MOST_DEMONS } from './KillDemonModel';
import { KillDemonService } from './KillDemonService';

/** The items that summon demons. The first one summons the weakest demons. */
const TOKENS = [13_998, 13_999, 14_001] as const;
/** The tab of the trading window where players buy from each other. */
const MARKET_TAB = 1;

const TOO_FEW_TOKENS = '当前已拥有的召唤令数量有限！';
const TOO_MANY_DEMONS = '当前副本剩余可召唤BOSS数量有限！';

/** Lets the player summon demons in the dungeon of a demon hunt. There is a row for each of the three tokens. */
export class DemonGuardView extends BaseView<UI_DemonGuardView> {
  /** How many demons the player wants to summon, for each token. */
  private readonly counts = TOKENS.map(() => 1);

  constructor() {
    super(UI_DemonGuardView);
    KillDemonBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_btnToTrad.onClick(this, this.buy);
    for (const [i, { add, sub, call, field }] of this.rows.entries()) {
      add.onClick(this, () => this.add(i));
      sub.onClick(this, () => this.subtract(i));
      call.onClick(this, () => this.call(i));
      field.listen('blur', this, () => this.setCount(i, Math.floor(Number(field.text))));
    }
  }

  override onShown(): void {
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, this.fill);
    this.scope.on(KillDemonEvent.UPDATE_END_TIME, this.fill);
    for (const i of TOKENS.keys()) this.setCount(i, 1);
    this.fill();
  }

  /** The parts of the layout for each token. */
  private get rows() {
    const { view } = this;
    return [
      {
        item: view.m_item1,
        name: view.m_name1,
        own: view.m_txtOwnNum1,
        field: view.m_txtNum1,
        add: view.m_btnAdd1,
        sub: view.m_btnSub1,
        call: view.m_btnCall1,
      },
      {
        item: view.m_item2,
        name: view.m_name2,
        own: view.m_txtOwnNum2,
        field: view.m_txtNum2,
        add: view.m_btnAdd2,
        sub: view.m_btnSub2,
        call: view.m_btnCall2,
      },
      {
        item: view.m_item3,
        name: view.m_name3,
        own: view.m_txtOwnNum3,
        field: view.m_txtNum3,
        add: view.m_btnAdd3,
        sub: view.m_btnSub3,
        call: view.m_btnCall3,
      },
    ];
  }

  private fill(): void {
    this.view.m_txtBossNum.text = `${KillDemonModel.ins().bossNum} / ${MOST_DEMONS}`;
    for (const [i, { item, name, own, call }] of this.rows.entries()) {
      const owned = this.owned(i);
      item.setData(itemOf(TOKENS[i]));
      name.text = ConfigData.ins().ItemCfg[TOKENS[i]]?.name1 ?? '';
      own.text = `${owned}`;
      own.color = owned > 0 ? ColorConst.UI_GREEN : ColorConst.UI_RED;
      call.m_isred.selectedIndex = owned > 0 ? 1 : 0;
    }
  }

  /** How many tokens of a row the player has. */
  private owned(i: number): number {
    return BagModel.ins().getItemCount(TOKENS[i]);
  }

  /** Sets how many demons the player wants: at least 1, and otherwise not more than he can summon. */
  private setCount(i: number, wanted: number): void {
    const most = Math.min(KillDemonModel.ins().room, this.owned(i));
    this.counts[i] = Math.max(Math.min(wanted || 1, most), 1);
    this.rows[i].field.text = `${this.counts[i]}`;
  }

  private add(i: number): void {
    const { room } = KillDemonModel.ins();
    const owned = this.owned(i);
    if (Math.min(room, owned) > this.counts[i]) this.setCount(i, this.counts[i] + 1);
    else notices.tip(room > owned ? TOO_FEW_TOKENS : TOO_MANY_DEMONS);
  }

  private subtract(i: number): void {
    if (this.counts[i] > 1) this.setCount(i, this.counts[i] - 1);
    else notices.tip('召唤怪物数量已达最小');
  }

  /** Summons the demons of a row, or tells the player why that isn't possible. */
  private call(i: number): void {
    const count = this.counts[i];
    const owned = this.owned(i);
    if (owned === 0) this.offerToBuy();
    else if (count > owned) notices.tip(TOO_FEW_TOKENS);
    else if (count > KillDemonModel.ins().room) notices.tip(TOO_MANY_DEMONS);
    else KillDemonService.ins().reqSummon(TOKENS[i], count);
  }

  private offerToBuy(): void {
    const buy = { label: '前往购买', run: this.buy };
    const cancel = { label: '我再想想', run: () => {} };
    notices.choose('当前数量不足，无法进行召唤！是否前往交易行购买？', this, buy, cancel);
  }

  private buy(): void {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TRADE_BLANK, { tab: MARKET_TAB });
  }
}
