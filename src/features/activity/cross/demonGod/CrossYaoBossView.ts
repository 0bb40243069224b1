import { ConfigData } from '../../../../core/ConfigData';
import { CrossEvent } from '../../../../core/events/CrossEvent';
import { GConst } from '../../../../core/GConst';
import { MovieUIType } from '../../../../core/kinds';
import { Logger } from '../../../../core/Logger';
import { notices } from '../../../../core/notices';
import type { KuaFuNoticeRow } from '../../../../core/opening/OpenStates';
import { serverNow } from '../../../../core/serverDate';
import { Lang } from '../../../../core/texts/Lang';
import { daysAndClockText } from '../../../../core/texts/times';
import { BaseView } from '../../../../core/windows/BaseView';
import { CrossYaoBossBinder, UI_YaoBoss } from '../../../../gen/CrossYaoBoss';
import { itemOf } from '../../../../model/item/SItem';
import { RoleModel } from '../../../../model/role/RoleModel';
import { ServerGroups } from '../../../../model/war/ServerGroups';
import type { UiObject } from '../../../../toolkit';
import type { ItemGrid } from '../../../../ui/cells/ItemGrid';
import { UiFigure } from '../../../../ui/exhibits/UiFigure';
import { isDemonScene } from '../CrossAuction';
import { CrossModel, DEMON_GOD } from '../CrossModel';
import { CrossService, YaoQuestion } from '../CrossService';
import { threshold } from './threshold';

/** Row of `CommonParams`: the percentage of the auction's proceeds that the fighters share. */
const SHARE = 16;
const Countdown = { none: 0, last: 1, running: 2 } as const;
const LAST_SECONDS = 10;
const SECOND_MS = 1000;
const FIGURE = { x: 25, y: -10, scaleX: 0.8 };
const UNKNOWN = '跨服预告的妖神配置id被修改！请前往检查';

/** When the demon god comes, what he leaves, and the way to him. */
export class CrossYaoBossView extends BaseView<UI_YaoBoss> {
  private figure!: UiFigure;
  private spoils: readonly (number | undefined)[] = [];

  constructor() {
    super(UI_YaoBoss);
    this.modal = true;
    CrossYaoBossBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.figure = new UiFigure(view.m_monSp, FIGURE);
    view.m_enterBtn.onClick(this, this.enter);
    view.m_reward.renderOwner = this;
    view.m_reward.itemRenderer = this.showPiece;
    this.center(true);
  }

  override onShown(): void {
    this.list([]);
    this.scope.on(CrossEvent.CROSS_IS_COMPLETE, this.update);
    this.scope.on(CrossEvent.GET_YAOSHENG_PAI_GOODS, this.showSpoils);
    const { row } = this;
    if (row) this.introduce(row);
    else Logger.warn(UNKNOWN);
    const model = CrossModel.ins();
    if (model.isYaoFirst()) {
      CrossService.ins().askForAuction(YaoQuestion.specialSpoils);
      this.showSpoils();
    } else if (model.isYaoshenDay) {
      CrossService.ins().askForAuction(YaoQuestion.spoils);
    }
  }

  override onHide(): void {
    this.figure.clear();
    this.view.m_t0.stop();
  }

  private get row(): KuaFuNoticeRow | undefined {
    return ConfigData.ins().KuaFuNotice[DEMON_GOD];
  }

  private introduce(row: KuaFuNoticeRow): void {
    const share = paramOf(SHARE);
    if (share !== undefined) this.view.m_actT1.text = Lang.get('Auction_15', `${share}%`, `${threshold()}%`);
    if (row.mod > 0) this.figure.show({ cloth: row.mod, kind: MovieUIType.MonsterUI });
    this.scope.loop(SECOND_MS, this.update);
    this.update();
  }

  private update(): void {
    const { isYaoshenDay, yaoActEnd: isOver, openYaoTimes, endYaoTimes } = CrossModel.ins();
    const left = Math.max(openYaoTimes - serverNow(), 0);
    this.view.m_timeTxt.text = daysAndClockText(left);
    this.view.m_enterBtn.grayed = !isYaoshenDay || left > 0 || isOver;
    if (isOver || left > LAST_SECONDS) this.turn(Countdown.none);
    else this.turn(left > 0 ? Countdown.last : Countdown.running);
    if (serverNow() > endYaoTimes) this.tell('活动已经结束');
    else if (isOver) this.tell(Lang.get('Auction_13'));
    else this.tell(left > 0 ? daysAndClockText(left) : '活动开启中...');
  }

  private turn(page: number): void {
    const { m_c1, m_timeTxt, m_t0 } = this.view;
    m_c1.selectedIndex = page;
    m_timeTxt.visible = page === Countdown.last;
    if (page !== Countdown.running) m_t0.stop();
    else if (!m_t0.playing) m_t0.play();
  }

  /** The line about him: how it stands, who fights, and the percentages. */
  private tell(state: string): void {
    const isGrouped = GConst.MY_LOGIN_INFO.getServerDay() >= (this.row?.openDay ?? 0);
    const servers = isGrouped ? ServerGroups.ins().serStr : '本服';
    this.view.m_actTxt.text = Lang.get('CrossYaoBoss_1', state, servers, paramOf(SHARE), threshold());
  }

  /** Why the player can't go to him now. */
  private refusal(row: KuaFuNoticeRow): string {
    const model = CrossModel.ins();
    if (!model.isYaoshenDay) return Lang.get('CrossYaoBoss_2');
    if (RoleModel.ins().info.zslevel < row.turnLv) return Lang.get('CrossYaoBoss_3', row.turnLv);
    if (serverNow() < model.openYaoTimes)
      return Lang.get(model.isYaoFirst() ? 'CrossYaoBoss_5' : 'CrossYaoBoss_4');
    return model.yaoActEnd ? Lang.get('Auction_13') : '';
  }

  private enter(): void {
    const { row } = this;
    if (isDemonScene()) {
      notices.tip(Lang.get('Auction_14'));
      return;
    }
    if (!row) {
      Logger.warn(UNKNOWN);
      return;
    }
    const refusal = this.refusal(row);
    if (refusal) notices.tip(refusal);
    else CrossService.ins().enterDemonGod();
  }

  private showSpoils(): void {
    const model = CrossModel.ins();
    this.list(model.isYaoFirst() ? model.getBenReardAry() : model.auction.paiPinAry);
  }

  private list(spoils: readonly (number | undefined)[]): void {
    this.spoils = spoils;
    this.view.m_c2.selectedIndex = spoils.length > 0 ? 1 : 0;
    this.view.m_reward.numItems = spoils.length;
  }

  private showPiece(index: number, cell: UiObject): void {
    const [item, count, bind, level = 0] = ConfigData.ins().CrossAuction[this.spoils[index] ?? 0]?.item ?? [
      0, 0,
    ];
    const piece = item ? Object.assign(itemOf(item, count, bind), { sLevel: level }) : null;
    (cell as ItemGrid).setData(piece);
  }
}

const paramOf = (row: number): number | undefined => ConfigData.ins().CommonParams[row]?.Params?.[0];
