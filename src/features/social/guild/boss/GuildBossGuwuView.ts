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

const [ENOUGH, SHORT] = ['#FFD366', '#FF0000'];
/** What each blessing of the guild adds, in percent. */
export const BLESSING = 2;

/** One of the two ways to pay. */
interface Offer {
  kind: number;
  name: string;
  money: number;
  button: Button;
  text: TextField;
  price: number;
  bought: number;
  most: number;
}

/** Buys blessings that make every blow of the guild stronger. */
export class GuildBossGuwuView extends Popup<UI_GuildBossGuwuView> {
  constructor() {
    super(UI_GuildBossGuwuView);
    GuildBossBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_goldBtn.onClick(this, () => this.buy(0));
    this.view.m_vcoinBtn.onClick(this, () => this.buy(1));
  }

  override onShown(): void {
    this.scope.on(GuildBossEvent.GUILD_BOSS_GUWU, this.fill);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.fill);
  }

  protected override fill(): void {
    for (const { name, money, button, text, price, bought, most } of this.offers) {
      button.title = `${name}鼓舞(${bought}/${most})`;
      button.grayed = bought >= most;
      text.text = `${price}`;
      text.color = isEnough([money, price]) ? ENOUGH : SHORT;
    }
    this.view.m_mycount.text = `${BLESSING * GuildBossModel.ins().guildCount}%`;
  }

  private get offers(): readonly Offer[] {
    const { view } = this;
    const { goldCount, vcoinCount } = GuildBossModel.ins();
    const row = GuildBossModel.ins().getGuildCfg();
    if (!row) return [];
    return [
      {
        ...{ kind: 2, name: '金币', money: ItemConst.JIN_BI, button: view.m_goldBtn, text: view.m_cost0 },
        ...{ price: row.goldCOINS, bought: goldCount, most: row.goldCapping },
      },
      {
        ...{ kind: 1, name: '元宝', money: ItemConst.YUAN_BAO, button: view.m_vcoinBtn, text: view.m_cost1 },
        ...{ price: row.wing, bought: vcoinCount, most: row.yuanbaoCapping },
      },
    ];
  }

  private buy(index: number): void {
    const offer = this.offers[index];
    if (!offer) return;
    if (offer.bought >= offer.most) notices.tip(`${offer.name}鼓舞已达上限`);
    else if (canPay([[offer.money, offer.price]], tellAndShowWays(`${offer.name}不足`)))
      GuildBossService.ins().buyBlessing(offer.kind);
  }
}
