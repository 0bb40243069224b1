import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { HtmlText } from '../../../core/texts/HtmlText';
import { ZelLang } from '../../../core/texts/ZelLang';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { RankBinder, type UI_Component23, UI_RankView } from '../../../gen/Rank';
import { MyDetailService, RankEvent } from '../../../model/role/MyDetailService';
import type { RoleVo } from '../../../model/role/RoleVo';
import { M2666Server } from '../../../net/M2666Server';
import { playerLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { askedTab } from '../../../ui/Tabs';
import { RankItemInfo, RankModel, SPONSORS } from './RankModel';

/** For each tab, the type of the ranking that it shows. */
const TYPES = [1, 4, 6, 5, SPONSORS];
/** Type of the ranking of levels. */
const LEVELS = 1;
/** Numbers of the message that asks the server for a ranking. */
const CHANNEL = { type: 45, list: 2 };
/** Number of places in the ranking of sponsors. */
const SPONSOR_PLACES = 10;
/** A player with a lower place than this counts as not ranked. */
const LAST_PLACE = 100;
/** After this number of seconds, the client asks again how a player looks. */
const LOOKS_SECONDS = 60;
const OWN_COLOUR = '#00FF00';
const OTHERS_COLOUR = '#DDCCAA';

/** The window of rankings: five lists of the best players, and the figure of the selected one. */
export class RankView extends BaseView<UI_RankView> {
  private rows: readonly RankItemInfo[] = [];
  /** The own player's place in the shown ranking; 0 for none. */
  private myRank = 0;
  /** Id of the selected player; 0 for none. */
  private selectedPlayer = 0;
  /** Records of players that the server has sent, by id. They say how a player looks. `arrivedAt` is a Unix second. */
  private readonly looks = new Map<number, { role: RoleVo; arrivedAt: number }>();
  private figure!: UiFigure;

  constructor() {
    super(UI_RankView);
    this.addSource(new PackageSource('Hero'));
    this.modal = true;
    RankBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    RankModel.ins().initRankConfig();
    this.figure = new UiFigure(view.m_playerModel);
    view.m_list.renderOwner = this;
    view.m_list.itemRenderer = this.showRow;
    view.m_list.listen('clickItem', this, ({ index }) => this.select(this.rows[index]));
    view.m_c1.listen('change', this, this.askForRanking);
    view.m_btnLook.onClick(this, this.inspectSelected);
    this.center(true);
  }

  override onShown(): void {
    const { scope, view } = this;
    scope.on(RankEvent.GET_SENDRY, this.showRanking);
    scope.on(operationEvents.RANK_VIEW_UPDATE, this.onSponsorship);
    scope.on(RankEvent.GET_OTHER_USER_INFO, this.storeLooks);
    view.m_c1.setSilently(askedTab(this.data) ?? 0);
    this.askForRanking();
  }

  override onReopened(): void {
    const tab = askedTab(this.data);
    if (tab !== null) this.view.m_c1.selectedIndex = tab;
  }

  override onHide(): void {
    this.looks.clear();
    this.figure.clear();
    this.showRows([]);
  }

  /** The type of the ranking on the shown tab. */
  private get type(): number {
    return TYPES[this.view.m_c1.selectedIndex];
  }

  private askForRanking(): void {
    this.clear();
    M2666Server.ins().ask(CHANNEL.type, CHANNEL.list, this.type);
  }

  private onSponsorship(): void {
    if (this.type === SPONSORS) this.showSponsors();
  }

  private showRanking(): void {
    if (this.type === SPONSORS) {
      this.showSponsors();
      return;
    }
    const info = RankModel.ins().rankObj.get(this.type);
    // The ranking of another tab has arrived first.
    if (!info) return;
    const isRanked = info.rank > 0 && info.rank <= LAST_PLACE;
    this.showOwnPlace(info.rank, isRanked ? `${info.rank}` : '');
    this.showRows(info.list);
  }

  /** Shows neither players nor the own place until the ranking arrives. */
  private clear(): void {
    this.view.m_txtMyRank.text = '';
    this.showRows([]);
  }

  /** Shows the ranking of sponsors. It always has ten rows; rows without a player say that the place is free. */
  private showSponsors(): void {
    const model = RankModel.ins();
    if (model.rankObj.size === 0) return;
    const list = model.rankObj.get(SPONSORS)?.list ?? [];
    const rows = Array.from({ length: SPONSOR_PLACES }, (_, i) =>
      Object.assign(new RankItemInfo(), { rank: i + 1, playername: '虚位以待' }, list[i], {
        job: model.sponsorData[i]?.nun ?? 0,
      }),
    );
    const ownRank = rows.find(({ id }) => id === GConst.MYID)?.rank ?? 0;
    this.showOwnPlace(ownRank, ownRank > 0 ? HtmlText.createColor(`${ownRank}`, GConst.COLOR_GREEN) : '');
    this.showRows(rows);
  }

  /** Shows the own player's place. If `text` is empty, the window says that he isn't ranked. */
  private showOwnPlace(rank: number, text: string): void {
    this.myRank = rank;
    this.view.m_txtMyRank.text = ZelLang.getLang('rank_result', text || ZelLang.getLang('rank_my_0'));
  }

  /** Fills the list and selects its first row. */
  private showRows(rows: readonly RankItemInfo[]): void {
    const { m_list } = this.view;
    this.rows = rows;
    m_list.numItems = rows.length;
    m_list.selectedIndex = rows.length > 0 ? 0 : -1;
    this.figure.clear();
    this.selectedPlayer = 0;
    if (rows.length > 0) this.select(rows[0]);
  }

  private showRow(index: number, row: UI_Component23): void {
    const place = this.rows[index];
    const isSponsor = this.type === SPONSORS;
    row.m_txtName.text = place.playername;
    row.m_txtUnionName.text = isSponsor ? '' : place.guild || '暂无';
    row.m_txtLevel.text = this.type === LEVELS ? `${place.flv}转${place.num}级` : `${place.num}`;
    row.m_txtRank.text = `${place.rank}`;
    row.m_c1.selectedIndex = place.rank <= 3 ? place.rank : 0;
    const color = place.rank === this.myRank ? OWN_COLOUR : OTHERS_COLOUR;
    for (const text of [row.m_txtName, row.m_txtUnionName, row.m_txtLevel, row.m_txtRank]) text.color = color;
  }

  /** Selects a player and shows how he looks. Asks the server for his record if it is missing or too old. */
  private select({ id }: RankItemInfo): void {
    if (id === 0) return;
    this.selectedPlayer = id;
    const looks = this.looks.get(id);
    const isFresh = looks && GConst.MY_LOGIN_INFO.serverTime - looks.arrivedAt <= LOOKS_SECONDS;
    if (isFresh) this.showFigure(looks.role);
    else MyDetailService.ins().reqOtherUserInfo([id]);
  }

  /**
   * Stores the records that the server has sent. Other windows ask for records, too, so the selected player may not
   * be among them.
   */
  private storeLooks(roles: readonly RoleVo[]): void {
    const arrivedAt = GConst.MY_LOGIN_INFO.serverTime;
    for (const role of roles) this.looks.set(role.id, { role, arrivedAt });
    const selected = roles.find(({ id }) => id === this.selectedPlayer);
    if (selected) this.showFigure(selected);
  }

  private showFigure(role: RoleVo): void {
    this.figure.show(playerLook({ ...role, cardid: role.dragonid }));
  }

  /** Opens the window about the selected player. */
  private inspectSelected(): void {
    const place = this.rows[this.view.m_list.selectedIndex];
    if (!place?.id) return;
    const data = { id: place.id, name: place.playername };
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_CHECH_PLAYER, data);
  }
}
