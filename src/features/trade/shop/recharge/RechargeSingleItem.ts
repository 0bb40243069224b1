import { OneClick } from '../../../../core/OneClick';
import { ResUrl } from '../../../../core/ResUrl';
import { UI_Component2 } from '../../../../gen/Shop';
import { PlatHelper } from '../../../../model/platform/PlatHelper';
import { Packages } from '../../../../toolkit';
import { showRewards } from '../../../../ui/rewards';
import { Chat } from '../../../chat/Chat';
import { ChatService } from '../../../chat/ChatService';
import type { RechargePack } from './RechargeModel';

const INGOTS_A_UNIT = 100;
/** Praises packs whose table names a sign that the client doesn't have. */
const FIRST_TIME = 'ui://Shop/sign_first';

/** Ingots for money, with what comes with them at the first time. */
export class RechargeSingleItem extends UI_Component2 {
  private pack: RechargePack | null = null;
  private readonly buyClick = new OneClick();

  setData(pack: RechargePack, wasCharged: boolean): void {
    this.pack = pack;
    this.m_txtIngot.text = `${Math.ceil(pack.money * INGOTS_A_UNIT)}`;
    this.m_itemGroup.title = `¥${pack.money}`;
    this.m_imgLoad.url = ResUrl.getUiImageUrl(`bg_cz_img${pack.id}`, 'recharge');
    this.m_c2.selectedIndex = wasCharged ? 0 : 1;
    const sign = `ui://Shop/${pack.pic}`;
    this.m_tips.url = wasCharged || !pack.pic ? '' : Packages.image(sign) ? sign : FIRST_TIME;
    showRewards(this.m_awardList, wasCharged ? [] : pack.reward);
  }

  protected override onConstruct(): void {
    this.m_itemGroup.onClick(this, this.buy);
  }

  /** Asks the server for the ingots, and the publisher for the payment. */
  private buy(): void {
    const { pack } = this;
    if (!pack || !this.buyClick.accept()) return;
    const line = `gm_run_cash_yb_${Math.round(pack.money * INGOTS_A_UNIT)}`;
    ChatService.ins().sendPublicChat(Chat.CHAT_CHANNEL_WORLD, line);
    PlatHelper.ins().recharge(pack);
  }
}
