import { ConfigData } from '../../../core/ConfigData';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { BaseView } from '../../../core/windows/BaseView';
import { TowerBinder, UI_SinglePage, UI_TeamPage, UI_TowerView } from '../../../gen/Tower';
import { Packages } from '../../../toolkit';
import { askedTab, byRule, Tabs } from '../../../ui/Tabs';
import { SingleTowerPanel } from './SingleTowerPanel';
import { TeamTowerPanel } from './TeamTowerPanel';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';

/** The tab for players who climb alone. */
const SINGLE = 0;
/** The tab for teams. */
const TEAM = 1;

/**
 * Whether the player may climb alone from the present map. On maps that several servers share he may do so only where
 * their bosses are. With `tells`, a notice gives the reason for a refusal.
 */
function isSingleTabOpen(tells: boolean): boolean {
  const isBossMap = () =>
    Object.values(ConfigData.ins().KuaFuBoss).some(({ mapId }) => mapId === GConst.curSceneId);
  const isOpen = !GConst.IS_SPANBATTLE || isBossMap();
  if (!isOpen && tells) notices.tip('跨服期间无法挑战通天塔');
  return isOpen;
}

/** The window of the sky tower, with a tab for climbing alone and one for teams. */
export class TowerView extends BaseView<UI_TowerView> {
  private tabs!: Tabs;

  constructor() {
    super(UI_TowerView);
    TowerBinder.bindAll();
    Packages.bind(UI_SinglePage.URL, SingleTowerPanel);
    Packages.bind(UI_TeamPage.URL, TeamTowerPanel);
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    const { view } = this;
    this.tabs = new Tabs(view.m_state, [
      { page: view.m_single, button: view.m_tab1, isOpen: isSingleTabOpen },
      {
        page: view.m_team,
        button: view.m_tab2,
        isOpen: byRule(GConst.WINDOW_MODULE_TOWER, 2),
        red: () => TowerModel.ins().hasRed(),
      },
    ]);
  }

  override onShown(): void {
    TowerModel.ins().isOpen = true;
    this.scope.on(TowerEvent.GET_TOWER_INFO, () => this.tabs.refresh());
    this.tabs.open(this.scope, this.data, this.firstTab);
    TowerService.ins().askForAll();
  }

  /** The tab that the opening data name, or else the one that the player probably needs now. */
  private get firstTab(): number {
    // An NPC opens the window with its own id in place of a tab.
    const asked = askedTab(this.data);
    if (asked === SINGLE || asked === TEAM) return asked;
    const isTeamWaiting = GConst.curSceneId === GConst.SCENE_TEAM_TOWER_JIJIE;
    return TowerModel.ins().hasRed() || isTeamWaiting ? TEAM : SINGLE;
  }

  override onReopened(): void {
    this.tabs.reopen(this.data);
  }
}
