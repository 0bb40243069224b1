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

const [SINGLE, TEAM] = [0, 1];

/** Between servers the tower is climbed alone only from the maps of their bosses. */
function isOpenAlone(tells: boolean): boolean {
  const isHere =
    !GConst.IS_SPANBATTLE ||
    Object.values(ConfigData.ins().KuaFuBoss).some(({ mapId }) => mapId === GConst.curSceneId);
  if (!isHere && tells) notices.tip('跨服期间无法挑战通天塔');
  return isHere;
}

/** The sky tower, for one and for many. */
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
      { page: view.m_single as SingleTowerPanel, button: view.m_tab1, isOpen: isOpenAlone },
      {
        page: view.m_team as TeamTowerPanel,
        button: view.m_tab2,
        isOpen: byRule(GConst.WINDOW_MODULE_TOWER, 2),
        red: () => TowerModel.ins().hasRed(),
      },
    ]);
  }

  override onShown(): void {
    const model = TowerModel.ins();
    model.isOpen = true;
    this.scope.on(TowerEvent.GET_TOWER_INFO, () => this.tabs.refresh());
    const isForTeams = model.hasRed() || GConst.curSceneId === GConst.SCENE_TEAM_TOWER_JIJIE;
    // Townspeople say who they are instead of a tab.
    const asked = askedTab(this.data);
    const tab = asked === SINGLE || asked === TEAM ? asked : isForTeams ? TEAM : SINGLE;
    this.tabs.open(this.scope, this.data, tab);
    TowerService.ins().askForAll();
  }

  override onReopened(): void {
    this.tabs.reopen(this.data);
  }
}
