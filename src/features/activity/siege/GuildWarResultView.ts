import { ConfigData } from '../../../core/ConfigData';
import { Popup } from '../../../core/windows/Popup';
import { PkDailyBinder, UI_GuildWarResultView } from '../../../gen/PkDaily';
import { escapeMarkup } from '../../../toolkit';
import { showRewards } from '../../../ui/rewards';

const SHARE = 91;
const WHOLE = 10_000;
const FOR_ALL = 1;

/** Tells who has taken the city, and what is auctioned after it. */
export class GuildWarResultView extends Popup<UI_GuildWarResultView, string> {
  constructor() {
    super(UI_GuildWarResultView);
    PkDailyBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_goBtn.onClick(this, this.hide);
  }

  protected override fill(): void {
    const { view } = this;
    const share = Number(ConfigData.ins().CommonParams[SHARE]?.Params?.[0] ?? 0) / WHOLE;
    const lots = Object.values(ConfigData.ins().SiegewarLot);
    view.m_desTxt.setVar('guildName', escapeMarkup(this.data || '暂无'));
    view.m_desTxt.setVar('percent', `${Math.round(share * 100)}%`);
    showRewards(view.m_worldList, lots.find(({ type }) => type === FOR_ALL)?.item ?? []);
    showRewards(view.m_guildList, lots.findLast(({ type }) => type !== FOR_ALL)?.item ?? []);
  }
}
