import { OneClick } from '../../../../core/OneClick';
import { ResUrl } from '../../../../core/ResUrl';
import { UI_Component2 } from '../../../../gen/Shop';
import { PlatHelper } from '../../../../model/platform/PlatHelper';
import { Packages } from '../../../../toolkit';
import { showRewards } from '../../../../ui/rewards';
import { Chat } from '../../../chat/Chat';
import { ChatService } from '../../../chat/ChatService';
import type { RechargePack } from './RechargeModel';

/** Ingots for one unit of the player's currency. */
const INGOTS_PER_UNIT = 100;
/** The badge that is shown if the one in the table doesn't exist. */
const DEFAULT_BADGE = 'ui://Shop/sign_first';

/** The badge for the first purchase of a pack; '' for none. */
function badgeOf({ pic }: RechargePack): string {
  if (!pic) return '';
  const badge = `ui://Shop/${pic}`;
  return Packages.image(badge) ? badge : DEFAULT_BADGE;
}

/** A card with a pack of ingots. For the first purchase, it also shows a badge and additional items. */
export class RechargeSingleItem extends UI_Component2 {
  private pack: RechargePack | null = null;
  private readonly buyClick = new OneClick();

  setData(pack: RechargePack, wasCharged: boolean): void {
    this.pack = pack;
    this.m_txtIngot.text = `${Math.ceil(pack.money * INGOTS_PER_UNIT)}`;
    this.m_itemGroup.title = `¥${pack.money}`;
    this.m_imgLoad.url = ResUrl.getUiImageUrl(`bg_cz_img${pack.id}`, 'recharge');
    this.m_c2.selectedIndex = wasCharged ? 0 : 1;
    this.m_tips.url = wasCharged ? '' : badgeOf(pack);
    showRewards(this.m_awardList, wasCharged ? [] : pack.reward);
  }

  protected override onConstruct(): void {
    this.m_itemGroup.onClick(this, this.buy);
  }

  /** Asks the server for the ingots with a special chat message, and the game's platform for the payment. */
  private buy(): void {
    const { pack } = this;
    if (!pack || !this.buyClick.accept()) return;
    const message = `gm_run_cash_yb_${Math.round(pack.money * INGOTS_PER_UNIT)}`;
    ChatService.ins().sendPublicChat(Chat.CHAT_CHANNEL_WORLD, message);
    PlatHelper.ins().recharge(pack);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component2.URL]: RechargeSingleItem;
  }
}
