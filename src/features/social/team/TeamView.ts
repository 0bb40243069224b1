import { BaseView } from '../../../core/BaseView';
import { GameEvent } from '../../../core/events/GameEvent';
import { type Page, ShownPage } from '../../../core/ShownPage';
import { TeamBinder, UI_TeamView } from '../../../gen/Team';
import { TeamBinderEx } from './TeamBinderEx';
import { TeamEvent } from './TeamEvent';

const NEAR = 0;
const OWN = 1;
const RULES =
  '1.组队时，可共享怪物掉落归属，谁捡的快就归谁！<br>2.组队时，可共享大爆值，人人有份，不会落空！<br>（需要在组队状态且在线时才可享受哦）';

/** Where players find a team and look after their own. */
export class TeamView extends BaseView<UI_TeamView> {
  /** Starts with the tab to show. */
  declare data: readonly number[] | null;
  private readonly shown = new ShownPage();

  constructor() {
    super(UI_TeamView);
    TeamBinder.bindAll();
    TeamBinderEx.bindAll();
    this.modal = true;
    this.isClearRes = false;
  }

  override InitUI(): void {
    this.center();
  }

  override onShown(): void {
    const { scope, view } = this;
    scope.on(TeamEvent.ENTRY_TEAM, this.turnTo);
    scope.listen(view.m_btnDesc, 'click', () => this.notify(GameEvent.SHOW_BASE_TIPS, RULES));
    view.m_ctrl.setSilently(-1);
    view.m_ctrl.listen('change', this, this.onTab);
    scope.own(() => view.m_ctrl.unlisten('change', this, this.onTab));
    this.turnTo(this.data?.[0] === OWN ? OWN : NEAR);
  }

  override onHide(): void {
    this.shown.turnTo(null);
  }

  private turnTo(tab: number): void {
    this.view.m_ctrl.selectedIndex = tab;
  }

  private onTab(): void {
    const { m_ctrl, m_viewNearTeam, m_viewMyTeam } = this.view;
    const panel = m_ctrl.selectedIndex === OWN ? m_viewMyTeam : m_viewNearTeam;
    this.shown.turnTo(panel as unknown as Page);
  }
}
