import { GConst } from '../../../core/GConst';
import { OneClick } from '../../../core/OneClick';
import { Scope } from '../../../core/Scope';
import { type UI_descText, UI_PrivilegeCardCell } from '../../../gen/PrivilegeCard';
import { CardType, PrivilegeCardModel, type SPrivilegeCard } from '../../../model/role/PrivilegeCardModel';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../ui/rewards';
import { PrivilegeCardService } from './PrivilegeCardService';

/** Runs around the button while a reward waits. */
const WAITING = 1;
const BELOW_LINE = 20;

/** One card of privilege: what it brings, and how long it is still valid. */
export class PrivilegeCardCell extends UI_PrivilegeCardCell {
  private readonly scope = new Scope(this);
  private card!: SPrivilegeCard;
  /** A purchase is on its way: a double click buys once. */
  private readonly buyClick = new OneClick();
  /** The end of which the server was told already. */
  private toldEnd = 0;

  protected override onConstruct(): void {
    this.m_buyBtn.onClick(this, this.buy);
    this.m_rechargeBtn.onClick(this, this.buy);
    this.m_getBtn.onClick(this, () => PrivilegeCardService.ins().claim(this.card.type));
    this.listen('hidden', this, () => this.scope.release());
  }

  setData(card: SPrivilegeCard): void {
    this.card = card;
    const { cfg, flag, dailyGet, endTime } = card;
    this.m_c1.selectedIndex = flag;
    this.m_c2.selectedIndex = dailyGet === 0 ? 0 : 1;
    this.m_c3.selectedIndex = card.type === CardType.MOUNTH ? 0 : 1;
    this.m_buyBtn.title = `${cfg.goodsPrice}元购买`;
    showRewards(this.m_activiteList, cfg.activiteReward);
    showRewards(this.m_dailyList, cfg.dailyReward);
    this.showPrivileges(cfg.describe.split('<br>'));
    this.showWaiting(flag === 1 && dailyGet === 0);
    if (endTime > 0) this.scope.countdown(endTime, this.showTime, this.onEnd);
    else this.scope.stopCountdown(this.showTime);
  }

  private buy(): void {
    if (this.buyClick.accept(this.card.type)) PrivilegeCardService.ins().buy(this.card.cfg);
  }

  private showPrivileges(lines: readonly string[]): void {
    this.m_descList.itemRenderer = (i, item) => {
      const line = item as UI_descText;
      line.m_desc.text = lines[i];
      line.height = line.m_desc.height + BELOW_LINE;
    };
    this.m_descList.numItems = lines.length;
  }

  private showWaiting(isWaiting: boolean): void {
    const { m_getBtn: button } = this;
    const effect = UiEffect.at(button);
    if (isWaiting) effect.loop(WAITING, { x: button.width / 2, y: button.height / 2 });
    else effect.clear();
  }

  private readonly showTime = (left: number): void => {
    this.m_monthTime.text = left > 0 ? PrivilegeCardModel.ins().getLessTimes(left) : '已过期';
  };

  /** The server may know of a renewal; its answer draws this card again, which asks no second time. */
  private onEnd(): void {
    const { endTime } = this.card;
    if (this.toldEnd === endTime || endTime > GConst.MY_LOGIN_INFO.serverTime) return;
    this.toldEnd = endTime;
    PrivilegeCardService.ins().askForCards();
  }
}
