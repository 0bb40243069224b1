import { ConfigData } from '../../../core/ConfigData';
import { Popup } from '../../../core/windows/Popup';
import { PkDailyBinder, UI_GuildWarResultView } from '../../../gen/PkDaily';
import { escapeMarkup } from '../../../toolkit';
import { showRewards } from '../../../ui/rewards';

/** Row of `CommonParams` with the members' share of the auction's income, in ten-thousandths. */
const SHARE_ROW = 91;
const WHOLE = 10_000;
/** Type of the auctioned items on which all players can bid. The other items are for the guild that holds the city. */
const FOR_ALL = 1;

/** Shows which guild has taken the city, and which items are auctioned after the siege. */
export class GuildWarResultView extends Popup<UI_GuildWarResultView, string> {
  constructor() {
    super(UI_GuildWarResultView);
    PkDailyBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_goBtn.onClick(this, this.hide);
  }

  protected override fill(): void {
    const { view, data: guildName } = this;
    const share = Number(ConfigData.ins().CommonParams[SHARE_ROW]?.Params?.[0] ?? 0) / WHOLE;
    const lots = Object.values(ConfigData.ins().SiegewarLot);
    const lotForAll = lots.find(({ type }) => type === FOR_ALL);
    const lotForGuild = lots.findLast(({ type }) => type !== FOR_ALL);
    view.m_desTxt.setVar('guildName', escapeMarkup(guildName || '暂无'));
    view.m_desTxt.setVar('percent', `${Math.round(share * 100)}%`);
    showRewards(view.m_worldList, lotForAll?.item ?? []);
    showRewards(view.m_guildList, lotForGuild?.item ?? []);
  }
}
