import { Panel } from '../../../../core/windows/Panel';
import { UI_GuildBossBlessing } from '../../../../gen/Main';
import { GuildBossEvent } from './GuildBossEvent';
import { BLESSING_PERCENT, GuildBossGuwuView } from './GuildBossGuwuView';
import { GuildBossModel } from './GuildBossModel';

/**
 * Panel during the fight with the guild boss. It shows how much the blessings strengthen the guild, and has a button
 * to buy more.
 */
export class GuildBossBlessing extends Panel(UI_GuildBossBlessing) {
  private shop: GuildBossGuwuView | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_guwuBtn.onClick(this, this.openShop);
  }

  override onShown(): void {
    this.scope.on(GuildBossEvent.GUILD_BOSS_GUWU, this.fill);
    this.fill();
  }

  override onHide(): void {
    this.shop?.hide();
  }

  private openShop(): void {
    this.shop ??= new GuildBossGuwuView();
    this.shop.open();
  }

  private fill(): void {
    this.m_cTime.text = `${GuildBossModel.ins().guildCount * BLESSING_PERCENT}%`;
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_GuildBossBlessing.URL]: GuildBossBlessing;
  }
}
