import { GameEvent } from '../../../core/events/GameEvent';
import { BaseView } from '../../../core/windows/BaseView';
import { TeamBinder, UI_TeamView } from '../../../gen/Team';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { Tabs } from '../../../ui/Tabs';
import { TeamBinderEx } from './TeamBinderEx';

/** Index of the tab with the teams nearby. */
const TEAMS_NEARBY = 0;
/** Index of the tab with the own team. */
const OWN_TEAM = 1;
const RULES =
  '1.组队时，可共享怪物掉落归属，谁捡的快就归谁！<br>2.组队时，可共享大爆值，人人有份，不会落空！<br>（需要在组队状态且在线时才可享受哦）';

/** The team window. It lists the teams nearby and shows the own team. */
export class TeamView extends BaseView<UI_TeamView> {
  /** The first number is the index of the tab that opens. */
  declare data: readonly number[] | null;
  private tabs!: Tabs;

  constructor() {
    super(UI_TeamView);
    TeamBinder.bindAll();
    TeamBinderEx.bindAll();
    this.modal = true;
    this.isClearRes = false;
  }

  override InitUI(): void {
    const { m_btnDesc, m_ctrl, m_viewNearTeam, m_viewMyTeam } = this.view;
    m_btnDesc.onClick(this, () => this.notify(GameEvent.SHOW_BASE_TIPS, RULES));
    this.tabs = new Tabs(m_ctrl, [{ page: m_viewNearTeam }, { page: m_viewMyTeam }]);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(TeamEvent.ENTRY_TEAM, (tab) => this.tabs.turnTo(tab));
    this.tabs.open(this.scope, null, this.data?.[0] === OWN_TEAM ? OWN_TEAM : TEAMS_NEARBY);
  }
}
