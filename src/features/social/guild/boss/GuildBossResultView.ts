import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { Popup } from '../../../../core/windows/Popup';
import { GuildBossBinder, UI_GuildBossResultView } from '../../../../gen/GuildBoss';
import type { List } from '../../../../toolkit';
import { showRewards } from '../../../../ui/rewards';
import { GuildBossModel } from './GuildBossModel';
import { GuildBossService } from './GuildBossService';

/** Kinds of auctions: for everybody, and for the guilds of the first places. */
const WORLD = 7;
const OWN: Record<number, number> = { 1: 6, 2: 8 };

function showLots(list: List, kind: number): void {
  showRewards(
    list,
    GuildBossModel.ins()
      .getReward(kind)
      .map(({ entry, num }) => [entry, num]),
  );
}

/** What the fight has brought to auction, by the place of the own guild. Whoever closes it goes home. */
export class GuildBossResultView extends Popup<UI_GuildBossResultView, number> {
  constructor() {
    super(UI_GuildBossResultView);
    GuildBossBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_goBtn.onClick(this, () => {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TRADE_BLANK);
      this.hide();
    });
  }

  override onHide(): void {
    GuildBossService.ins().leave();
  }

  protected override fill(): void {
    const { view } = this;
    const kind = OWN[this.data];
    showLots(view.m_worldList, WORLD);
    view.m_c1.selectedIndex = kind ? 0 : 1;
    if (kind) showLots(view.m_guildList, kind);
  }
}
