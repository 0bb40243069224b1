import { Panel } from '../../../../core/windows/Panel';
import { UI_GuildBossBlessing } from '../../../../gen/Main';
import { GuildBossEvent } from './GuildBossEvent';
import { BLESSING, GuildBossGuwuView } from './GuildBossGuwuView';
import { GuildBossModel } from './GuildBossModel';

/** Leads from the fight to the blessings, and tells what they have added so far. */
export class GuildBossBlessing extends Panel(UI_GuildBossBlessing) {
  private offers: GuildBossGuwuView | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_guwuBtn.onClick(this, () => {
      this.offers ??= new GuildBossGuwuView();
      this.offers.open();
    });
  }

  override onShown(): void {
    this.scope.on(GuildBossEvent.GUILD_BOSS_GUWU, this.fill);
    this.fill();
  }

  override onHide(): void {
    this.offers?.hide();
  }

  private fill(): void {
    this.m_cTime.text = `${GuildBossModel.ins().guildCount * BLESSING}%`;
  }
}
