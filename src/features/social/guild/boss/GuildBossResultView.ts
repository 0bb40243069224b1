import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { Popup } from '../../../../core/windows/Popup';
import { GuildBossBinder, UI_GuildBossResultView } from '../../../../gen/GuildBoss';
import type { List } from '../../../../toolkit';
import type { ItemBigGrid } from '../../../../ui/cells/ItemBigGrid';
import { showRewards } from '../../../../ui/rewards';
import { GuildBossModel } from './GuildBossModel';
import { GuildBossService } from './GuildBossService';

/** Type of the auction that is open to all players. */
const WORLD_AUCTION = 7;
/** Types of the auctions that only members of the first and the second guild can use, by the guild's place. */
const GUILD_AUCTIONS: Record<number, number> = { 1: 6, 2: 8 };

/** Shows the items that an auction sells. */
function showAuction(list: List<ItemBigGrid>, type: number): void {
  const lots = GuildBossModel.ins().getReward(type);
  showRewards(
    list,
    lots.map(({ entry, num }) => [entry, num]),
  );
}

/**
 * The pop-up after the fight with the guild boss. It shows the items that are now sold in auctions. `data` is the
 * place of the own guild. When the pop-up closes, the player leaves the boss's map.
 */
export class GuildBossResultView extends Popup<UI_GuildBossResultView, number> {
  constructor() {
    super(UI_GuildBossResultView);
    GuildBossBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_goBtn.onClick(this, this.goToAuctions);
  }

  override onHide(): void {
    GuildBossService.ins().leave();
  }

  protected override fill(): void {
    const { view } = this;
    const guildAuction = GUILD_AUCTIONS[this.data];
    showAuction(view.m_worldList, WORLD_AUCTION);
    view.m_c1.selectedIndex = guildAuction ? 0 : 1;
    if (guildAuction) showAuction(view.m_guildList, guildAuction);
  }

  private goToAuctions(): void {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TRADE_BLANK);
    this.hide();
  }
}
