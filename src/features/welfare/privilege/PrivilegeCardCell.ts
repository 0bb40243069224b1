import { GConst } from '../../../core/GConst';
import { OneClick } from '../../../core/OneClick';
import { Scope } from '../../../core/Scope';
import { UI_PrivilegeCardCell } from '../../../gen/PrivilegeCard';
import { CardType, PrivilegeCardModel, type SPrivilegeCard } from '../../../model/role/PrivilegeCardModel';
import { showButtonLight } from '../../../ui/exhibits/buttonLight';
import { showRewards } from '../../../ui/rewards';
import { PrivilegeCardService } from './PrivilegeCardService';

/** Pixels between two lines of the card's text. */
const LINE_GAP = 20;

/**
 * A card that the player can buy for some time. It shows its daily reward, its privileges and the time until it
 * expires.
 */
export class PrivilegeCardCell extends UI_PrivilegeCardCell {
  private readonly scope = new Scope(this);
  private card!: SPrivilegeCard;
  /** Ignores the second click of a double click, so that the card isn't bought twice. */
  private readonly buyClick = new OneClick();
  /** The end time of the card for which the client has already asked the server for new data. It must ask only once. */
  private handledEndTime = 0;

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
    const canClaim = flag === 1 && dailyGet === 0;
    showButtonLight(this.m_getBtn, canClaim);
    if (endTime > 0) this.scope.countdown(endTime, this.showTime, this.onEnd);
    else this.scope.stopCountdown(this.showTime);
  }

  private buy(): void {
    if (this.buyClick.accept(this.card.type)) PrivilegeCardService.ins().buy(this.card.cfg);
  }

  private showPrivileges(lines: readonly string[]): void {
    this.m_descList.itemRenderer = (i, line) => {
      line.m_desc.text = lines[i];
      line.height = line.m_desc.height + LINE_GAP;
    };
    this.m_descList.numItems = lines.length;
  }

  private readonly showTime = (secondsLeft: number): void => {
    this.m_monthTime.text = secondsLeft > 0 ? PrivilegeCardModel.ins().getLessTimes(secondsLeft) : '已过期';
  };

  /** The card has expired: asks the server for all cards, because the player may have renewed it. */
  private onEnd(): void {
    const { endTime } = this.card;
    // The answer calls `setData`, which calls this method again. This check prevents endless requests.
    if (this.handledEndTime === endTime || endTime > GConst.MY_LOGIN_INFO.serverTime) return;
    this.handledEndTime = endTime;
    PrivilegeCardService.ins().askForCards();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_PrivilegeCardCell.URL]: PrivilegeCardCell;
  }
}
