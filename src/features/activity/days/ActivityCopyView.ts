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
import { countTickets, goDown, nameOfTicket, wayDown } from './chasm';
import { DailyModel } from './DailyModel';
import { DailyService } from './DailyService';

/** Pages of the panel. */
const Page = { chasm: 0, treasure: 1, boxes: 2, spring: 3, pigs: 4 } as const;
/** For each page the activity that it is about, and the route under which the server lists it. */
const ABOUT = [
  { id: 101, route: 101 },
  { id: 112, route: 113 },
  { id: 119, route: 119 },
  { id: 106, route: 106 },
  { id: 115, route: 115 },
];
const PLACE = { x: 0, y: 250 };
const BEASTS = [
  ['未出现', '#D6CCB4'],
  ['已出现', '#00ff00'],
  ['已击杀', '#22bb11'],
] as const;

/** Stands beside the fight on the maps of activities: what it is about, what counts there, and until when. */
export class ActivityCopyView extends BaseView<UI_ActivityCopyView> {
  /** The page comes first. */
  declare data: readonly number[] | null;

  constructor() {
    super(UI_ActivityCopyView);
    MainUIBinder.bindAll();
    this.isEsc = false;
  }

  override InitUI(): void {
    this.view.m_btnout.onClick(this, flyHome);
    this.view.m_linkTxt.listen('link', this, () => goDown(wayDown()));
  }

  override onShown(): void {
    const { scope } = this;
    this.setXY(PLACE.x, PLACE.y);
    scope.on(operationEvents.EVENT_BAGITEM_UPDATEID, this.fill);
    scope.on(operationEvents.CHANGE_MAP, () => this.fill());
    scope.on(GameEvent.COLLECTION_BOX_UPDATE, () => this.fill());
    scope.on(DailyEvent.SHOW_GODWEALTH_DATA, this.fill);
    scope.on(DailyEvent.GET_ACTIVITY_LIST, this.countDown);
    scope.on(SceneObjEvent.SECENE_MOVE_ME, (...[, x, y]) => this.showSpring({ x, y }));
    scope.on(SceneObjEvent.ME_FORCE_MOVE, () => this.showSpring());
    scope.on(SceneEvent.DO_DASH, () => this.showSpring());
    this.notify(GameEvent.COMMAND_RIGHT_PANEL, false);
    scope.onRelease(() => this.notify(GameEvent.COMMAND_RIGHT_PANEL, true));
    DailyService.ins().askForList();
    this.begin();
  }

  override onReopened(): void {
    this.begin();
  }

  private get page(): number {
    return this.data?.[0] ?? Page.chasm;
  }

  private begin(): void {
    const isHerd = this.page === Page.pigs;
    if (isHerd) DailyService.ins().askForHerd();
    // The herd runs about: the panel may be in the way.
    this.setDragArea(isHerd ? this.view : null);
    this.view.m_TimeTxt.text = '';
    this.fill();
    this.countDown();
  }

  private fill(): void {
    const { view, page } = this;
    const { name = '', des = '' } = ConfigData.ins().DailyAct[ABOUT[page]?.id] ?? {};
    view.m_c1.selectedIndex = page;
    view.m_name.text = name;
    view.m_ActivityDesTxt.text = des;
    if (page === Page.chasm) this.showWayDown();
    else if (page === Page.boxes) this.showBoxes();
    else if (page === Page.spring) this.showSpring();
    else if (page === Page.pigs) this.showHerd();
  }

  /** The server's list says until when. */
  private countDown(): void {
    const end = DailyModel.ins().endOfRoute(ABOUT[this.page]?.route);
    if (end > GConst.MY_LOGIN_INFO.serverTime) this.scope.countdown(end, this.showTime, () => this.hide());
  }

  private showTime(left: number): void {
    this.view.m_TimeTxt.text = daysAndClockText(left);
  }

  // The chasm

  private showWayDown(): void {
    const { m_ItemTxt, m_NumTxt, m_linkTxt } = this.view;
    const down = wayDown();
    m_ItemTxt.text = down ? nameOfTicket(down) : '';
    m_NumTxt.text = down ? countTickets(down) : '';
    m_linkTxt.text = down ? `<a href='event:1'>前往${down.layer}层</a>` : '';
  }

  // What the others count

  private showBoxes(): void {
    const { m_num0, m_num1, m_num2 } = this.view;
    const counts = [...PKLootModel.ins().boxMapAry].sort(([one], [other]) => one - other);
    for (const [i, text] of [m_num0, m_num1, m_num2].entries()) text.text = `${counts[i]?.[1] ?? 0}`;
  }

  /** On its sources the water gives more. */
  private showSpring({ x, y }: Readonly<Cell> = BaseSceneManager.myPlayer.logicPos): void {
    if (this.page !== Page.spring) return;
    const spot = Object.values(ConfigData.ins().SceneEffect).find(
      (one) => one.mapId === GConst.curSceneId && one.x === x && one.y === y && one.num,
    );
    this.view.m_paonum.text = `${spot?.num ?? 1}`;
  }

  private showHerd(): void {
    const { m_less0, m_less2 } = this.view;
    const { zcjbPigNum: pigs, zcjbfenghuangNum: phoenixes } = DailyModel.ins();
    const [text, color] = BEASTS[pigs > 0 ? 0 : phoenixes > 0 ? 1 : 2];
    m_less0.text = `${Math.max(pigs, 0)}`;
    m_less2.text = text;
    m_less2.color = color;
  }
}
