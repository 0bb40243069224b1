import { ConfigData } from '../../../core/ConfigData';
import { DailyEvent } from '../../../core/events/DailyEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { daysAndClockText } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { MainUIBinder, UI_ActivityCopyView } from '../../../gen/MainUI';
import type { Cell } from '../../../grid/AStar';
import { PKLootModel } from '../../../model/map/PKLootModel';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../../world/events';
import { flyHome } from '../../../world/travel';
import { countTickets, findWayDown, goDown, ticketLabel } from './chasm';
import { DailyModel } from './DailyModel';
import { DailyService } from './DailyService';

/** The pages of the window, one for each activity. */
const Page = { chasm: 0, treasure: 1, boxes: 2, spring: 3, pigs: 4 } as const;
/** The activity of each page: its row in `DailyAct`, and its route in the server's list. */
const ACTIVITIES = [
  { id: 101, route: 101 },
  { id: 112, route: 113 },
  { id: 119, route: 119 },
  { id: 106, route: 106 },
  { id: 115, route: 115 },
];
const POSITION = { x: 0, y: 250 };
/** What the page of the pigs says about the fire foxes, which appear when all pigs are dead. */
const FoxState = {
  hidden: { text: '未出现', color: '#D6CCB4' },
  present: { text: '已出现', color: '#00ff00' },
  dead: { text: '已击杀', color: '#22bb11' },
} as const;

/** The window beside the maps of some activities: what the player has to do, what is left, and the remaining time. */
export class ActivityCopyView extends BaseView<UI_ActivityCopyView> {
  /** The opening data of the window. The first number is the page to show. */
  declare data: readonly number[] | null;

  constructor() {
    super(UI_ActivityCopyView);
    MainUIBinder.bindAll();
    this.isEsc = false;
  }

  override InitUI(): void {
    this.view.m_btnout.onClick(this, flyHome);
    this.view.m_linkTxt.listen('link', this, () => goDown(findWayDown()));
  }

  override onShown(): void {
    const { scope } = this;
    this.setXY(POSITION.x, POSITION.y);
    scope.on(operationEvents.EVENT_BAGITEM_UPDATEID, this.fill);
    scope.on(operationEvents.CHANGE_MAP, () => this.fill());
    scope.on(GameEvent.COLLECTION_BOX_UPDATE, () => this.fill());
    scope.on(DailyEvent.SHOW_GODWEALTH_DATA, this.fill);
    scope.on(DailyEvent.GET_ACTIVITY_LIST, this.startCountdown);
    scope.on(SceneObjEvent.SECENE_MOVE_ME, (_id, x, y) => this.showSpring({ x, y }));
    scope.on(SceneObjEvent.ME_FORCE_MOVE, () => this.showSpring());
    scope.on(SceneEvent.DO_DASH, () => this.showSpring());
    // The window takes the place of the task panel.
    this.notify(GameEvent.COMMAND_RIGHT_PANEL, false);
    scope.onRelease(() => this.notify(GameEvent.COMMAND_RIGHT_PANEL, true));
    DailyService.ins().askForList();
    this.showPage();
  }

  override onReopened(): void {
    this.showPage();
  }

  private get page(): number {
    return this.data?.[0] ?? Page.chasm;
  }

  private showPage(): void {
    const hasPigs = this.page === Page.pigs;
    if (hasPigs) DailyService.ins().askForPigs();
    // The pigs run around. The player can move the window if it covers one.
    this.setDragArea(hasPigs ? this.view : null);
    this.view.m_TimeTxt.text = '';
    this.fill();
    this.startCountdown();
  }

  private fill(): void {
    const { view, page } = this;
    const { name = '', des = '' } = ConfigData.ins().DailyAct[ACTIVITIES[page]?.id] ?? {};
    view.m_c1.selectedIndex = page;
    view.m_name.text = name;
    view.m_ActivityDesTxt.text = des;
    if (page === Page.chasm) this.showWayDown();
    else if (page === Page.boxes) this.showBoxes();
    else if (page === Page.spring) this.showSpring();
    else if (page === Page.pigs) this.showPigs();
  }

  /** Counts down to the end of the activity, if the server's list contains it. The window closes then. */
  private startCountdown(): void {
    const end = DailyModel.ins().endOfRoute(ACTIVITIES[this.page]?.route);
    if (end > GConst.MY_LOGIN_INFO.serverTime) this.scope.countdown(end, this.showTime, () => this.hide());
  }

  private showTime(secondsLeft: number): void {
    this.view.m_TimeTxt.text = daysAndClockText(secondsLeft);
  }

  /** Shows the tickets for the next layer of the chasm, and the link that leads there. */
  private showWayDown(): void {
    const { m_ItemTxt, m_NumTxt, m_linkTxt } = this.view;
    const way = findWayDown();
    m_ItemTxt.text = way ? ticketLabel(way) : '';
    m_NumTxt.text = way ? countTickets(way) : '';
    m_linkTxt.text = way ? `<a href='event:1'>前往${way.layer}层</a>` : '';
  }

  /** Shows how many boxes of each kind are left. */
  private showBoxes(): void {
    const { m_num0, m_num1, m_num2 } = this.view;
    const counts = [...PKLootModel.ins().boxMapAry].sort(([a], [b]) => a - b);
    for (const [i, text] of [m_num0, m_num1, m_num2].entries()) text.text = `${counts[i]?.[1] ?? 0}`;
  }

  /** Shows how many times the usual experience the spring gives on the player's cell. */
  private showSpring({ x, y }: Readonly<Cell> = BaseSceneManager.myPlayer.logicPos): void {
    if (this.page !== Page.spring) return;
    const effect = Object.values(ConfigData.ins().SceneEffect).find(
      (row) => row.mapId === GConst.curSceneId && row.x === x && row.y === y && row.num,
    );
    this.view.m_paonum.text = `${effect?.num ?? 1}`;
  }

  private showPigs(): void {
    const { m_less0, m_less2 } = this.view;
    const pigs = DailyModel.ins().zcjbPigNum;
    const foxes = foxState();
    m_less0.text = `${Math.max(pigs, 0)}`;
    m_less2.text = foxes.text;
    m_less2.color = foxes.color;
  }
}

function foxState() {
  const { zcjbPigNum: pigs, zcjbfenghuangNum: foxes } = DailyModel.ins();
  if (pigs > 0) return FoxState.hidden;
  return foxes > 0 ? FoxState.present : FoxState.dead;
}
