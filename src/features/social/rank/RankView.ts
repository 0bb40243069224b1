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
import type { ItemClick, UiObject } from '../../../toolkit';
import { playerLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { askedTab } from '../../../ui/Tabs';
import { RankItemInfo, RankModel, SPONSORS } from './RankModel';

/** The list that each tab shows. */
const TYPES = [1, 4, 6, 5, SPONSORS];
const LEVELS = 1;
const CHANNEL = { type: 45, list: 2 };
const PLACES = 10;
/** Below that a place isn't told. */
const LAST_TOLD = 100;
const FRESH_SECONDS = 60;
const OWN = '#00FF00';
const OTHERS = '#DDCCAA';

/** Who is best, in five ways, and what the chosen one looks like. */
export class RankView extends BaseView<UI_RankView> {
  private rows: readonly RankItemInfo[] = [];
  private myRank = 0;
  /** Whose looks are asked for or shown. */
  private chosen = 0;
  private readonly known = new Map<number, { role: RoleVo; at: number }>();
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
    view.m_list.listen<ItemClick>('clickItem', this, ({ index }) => this.choose(this.rows[index]));
    view.m_c1.listen('change', this, this.ask);
    view.m_btnLook.onClick(this, this.look);
    this.center(true);
  }

  override onShown(): void {
    const { scope, view } = this;
    scope.on(RankEvent.GET_SENDRY, this.onList);
    scope.on(operationEvents.RANK_VIEW_UPDATE, () => {
      if (this.type === SPONSORS) this.showSponsors();
    });
    scope.on(RankEvent.GET_OTHER_USER_INFO, this.onLooks);
    view.m_c1.setSilently(askedTab(this.data) ?? 0);
    this.ask();
  }

  override onReopened(): void {
    const tab = askedTab(this.data);
    if (tab !== null) this.view.m_c1.selectedIndex = tab;
  }

  override onHide(): void {
    this.known.clear();
    this.figure.clear();
    this.present([]);
  }

  private get type(): number {
    return TYPES[this.view.m_c1.selectedIndex];
  }

  private ask(): void {
    this.present([]);
    M2666Server.ins().ask(CHANNEL.type, CHANNEL.list, this.type);
  }

  // Lists

  private onList(): void {
    if (this.type === SPONSORS) {
      this.showSponsors();
      return;
    }
    const info = RankModel.ins().rankObj.get(this.type);
    const isTold = info !== undefined && info.rank > 0 && info.rank <= LAST_TOLD;
    this.tellOwn(info?.rank ?? 0, isTold ? `${info.rank}` : '');
    this.present(info?.list ?? []);
  }

  /** Ten places, taken or not. */
  private showSponsors(): void {
    const model = RankModel.ins();
    if (model.rankObj.size === 0) return;
    const list = model.rankObj.get(SPONSORS)?.list ?? [];
    const rows = Array.from({ length: PLACES }, (_, i) =>
      Object.assign(new RankItemInfo(), { rank: i + 1, playername: '虚位以待' }, list[i], {
        job: model.sponsorData[i]?.nun ?? 0,
      }),
    );
    const own = rows.find(({ id }) => id === GConst.MYID)?.rank ?? 0;
    this.tellOwn(own, own > 0 ? HtmlText.createColor(`${own}`, GConst.COLOR_GREEN) : '');
    this.present(rows);
  }

  private tellOwn(rank: number, text: string): void {
    this.myRank = rank;
    this.view.m_txtMyRank.text = ZelLang.getLang('rank_result', text || ZelLang.getLang('rank_my_0'));
  }

  private present(rows: readonly RankItemInfo[]): void {
    const { m_list } = this.view;
    this.rows = rows;
    m_list.numItems = rows.length;
    m_list.selectedIndex = rows.length > 0 ? 0 : -1;
    this.figure.clear();
    this.chosen = 0;
    if (rows.length > 0) this.choose(rows[0]);
  }

  private showRow(index: number, cell: UiObject): void {
    const row = cell as UI_Component23;
    const place = this.rows[index];
    const isSponsor = this.type === SPONSORS;
    row.m_txtName.text = place.playername;
    row.m_txtUnionName.text = isSponsor ? '' : place.guild || '暂无';
    row.m_txtLevel.text = this.type === LEVELS ? `${place.flv}转${place.num}级` : `${place.num}`;
    row.m_txtRank.text = `${place.rank}`;
    row.m_c1.selectedIndex = place.rank <= 3 ? place.rank : 0;
    const color = place.rank === this.myRank ? OWN : OTHERS;
    for (const text of [row.m_txtName, row.m_txtUnionName, row.m_txtLevel, row.m_txtRank]) text.color = color;
  }

  // The chosen player

  private choose({ id }: RankItemInfo): void {
    if (id === 0) return;
    this.chosen = id;
    const known = this.known.get(id);
    if (known && GConst.MY_LOGIN_INFO.serverTime - known.at <= FRESH_SECONDS) this.dress(known.role);
    else MyDetailService.ins().reqOtherUserInfo([id]);
  }

  /** Others ask for records too: only that of the chosen one is shown. */
  private onLooks(roles: readonly RoleVo[]): void {
    for (const role of roles) this.known.set(role.id, { role, at: GConst.MY_LOGIN_INFO.serverTime });
    const role = roles.find(({ id }) => id === this.chosen);
    if (role) this.dress(role);
  }

  private dress(role: RoleVo): void {
    this.figure.show(playerLook({ ...role, cardid: role.dragonid }));
  }

  private look(): void {
    const place = this.rows[this.view.m_list.selectedIndex];
    if (!place?.id) return;
    const data = { id: place.id, name: place.playername };
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_CHECH_PLAYER, data);
  }
}
