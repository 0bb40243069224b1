import { ItemConst } from '../../../../core/constants/ItemConst';
import { notices } from '../../../../core/notices';
import { Popup } from '../../../../core/windows/Popup';
import { GuildBossBinder, UI_GuildBossGuwuView } from '../../../../gen/GuildBoss';
import { isEnough } from '../../../../model/item/cost';
import { MyDetailService } from '../../../../model/role/MyDetailService';
import type { Button, TextField } from '../../../../toolkit';
import { canPay, tellAndShowWays } from '../../../../ui/costs';
import { GuildBossEvent } from './GuildBossEvent';
import { GuildBossModel } from './GuildBossModel';
import { GuildBossService } from './GuildBossService';

const ENOUGH_COLOUR = '#FFD366';
const SHORT_COLOUR = '#FF0000';
/** How much each blessing strengthens the attacks of the whole guild, in percent. */
export const BLESSING_PERCENT = 2;

/** One of the two ways to buy a blessing: with gold or with ingots. */
interface Offer {
  /** Number that the server uses for this kind of money. */
  kind: number;
  /** Name of the kind of money. */
  name: string;
  /** Id of the item that stands for this kind of money. */
  money: number;
  button: Button;
  priceText: TextField;
  price: number;
  /** How many blessings the player has bought with this kind of money. */
  bought: number;
  /** How many blessings the player can buy with this kind of money. */
  limit: number;
}

/** Sells blessings, which make all attacks of the guild on the boss stronger. */
export class GuildBossGuwuView extends Popup<UI_GuildBossGuwuView> {
  constructor() {
    super(UI_GuildBossGuwuView);
    GuildBossBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_goldBtn.onClick(this, () => this.buy(this.goldOffer));
    this.view.m_vcoinBtn.onClick(this, () => this.buy(this.ingotOffer));
  }

  override onShown(): void {
    this.scope.on(GuildBossEvent.GUILD_BOSS_GUWU, this.fill);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.fill);
  }

  protected override fill(): void {
    this.showOffer(this.goldOffer);
    this.showOffer(this.ingotOffer);
    this.view.m_mycount.text = `${BLESSING_PERCENT * GuildBossModel.ins().guildCount}%`;
  }

  private get goldOffer(): Offer | undefined {
    const row = GuildBossModel.ins().getGuildCfg();
    return (
      row && {
        kind: 2,
        name: '金币',
        money: ItemConst.JIN_BI,
        button: this.view.m_goldBtn,
        priceText: this.view.m_cost0,
        price: row.goldCOINS,
        bought: GuildBossModel.ins().goldCount,
        limit: row.goldCapping,
      }
    );
  }

  private get ingotOffer(): Offer | undefined {
    const row = GuildBossModel.ins().getGuildCfg();
    return (
      row && {
        kind: 1,
        name: '元宝',
        money: ItemConst.YUAN_BAO,
        button: this.view.m_vcoinBtn,
        priceText: this.view.m_cost1,
        price: row.wing,
        bought: GuildBossModel.ins().vcoinCount,
        limit: row.yuanbaoCapping,
      }
    );
  }

  private showOffer(offer: Offer | undefined): void {
    if (!offer) return;
    const { name, money, button, priceText, price, bought, limit } = offer;
    button.title = `${name}鼓舞(${bought}/${limit})`;
    button.grayed = bought >= limit;
    priceText.text = `${price}`;
    priceText.color = isEnough([money, price]) ? ENOUGH_COLOUR : SHORT_COLOUR;
  }

  private buy(offer: Offer | undefined): void {
    if (!offer) return;
    if (offer.bought >= offer.limit) notices.tip(`${offer.name}鼓舞已达上限`);
    else if (canPay([[offer.money, offer.price]], tellAndShowWays(`${offer.name}不足`)))
      GuildBossService.ins().buyBlessing(offer.kind);
  }
}
