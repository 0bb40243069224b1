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
import { RoleModel } from '../../../../model/role/RoleModel';
import { ServerGroups } from '../../../../model/war/ServerGroups';
import type { ItemGrid } from '../../../../ui/cells/ItemGrid';
import { UiFigure } from '../../../../ui/exhibits/UiFigure';
import { lotItem } from '../auction/lotItem';
import { isDemonScene } from '../CrossAuction';
import { CrossModel, DEMON_GOD } from '../CrossModel';
import { CrossService, YaoQuestion } from '../CrossService';
import { rewardThreshold } from './rewardThreshold';

/** Row of `CommonParams` with the percentage of the auction's income that the fighters share. */
const INCOME_SHARE_ROW = 16;
/** The pages of the window: the last seconds before the demon god appears, while he is there, and at other times. */
const Page = { other: 0, lastSeconds: 1, present: 2 } as const;
const LAST_SECONDS = 10;
const SECOND_MS = 1000;
const FIGURE = { x: 25, y: -10, scaleX: 0.8 };
/** Logged if the table has no row for the demon god. */
const ROW_MISSING = '跨服预告的妖神配置id被修改！请前往检查';

/** The window of the demon god, a boss: when he appears, his loot, and the button that leads to him. */
export class CrossYaoBossView extends BaseView<UI_YaoBoss> {
  private figure!: UiFigure;
  /** Ids of the auctioned items that the window shows. */
  private lotIds: readonly (number | undefined)[] = [];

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
    view.m_reward.itemRenderer = this.showLot;
    this.center(true);
  }

  override onShown(): void {
    this.listLots([]);
    this.scope.on(CrossEvent.CROSS_IS_COMPLETE, this.update);
    this.scope.on(CrossEvent.GET_YAOSHENG_PAI_GOODS, this.showLoot);
    const { row } = this;
    if (row) this.begin(row);
    else Logger.warn(ROW_MISSING);
    this.askForLoot();
  }

  override onHide(): void {
    this.figure.clear();
    this.view.m_t0.stop();
  }

  private get row(): KuaFuNoticeRow | undefined {
    return ConfigData.ins().KuaFuNotice[DEMON_GOD];
  }

  private begin(row: KuaFuNoticeRow): void {
    const share = paramOf(INCOME_SHARE_ROW);
    if (share !== undefined)
      this.view.m_actT1.text = Lang.get('Auction_15', `${share}%`, `${rewardThreshold()}%`);
    if (row.mod > 0) this.figure.show({ cloth: row.mod, kind: MovieUIType.MonsterUI });
    this.scope.loop(SECOND_MS, this.update);
    this.update();
  }

  private askForLoot(): void {
    const model = CrossModel.ins();
    if (model.isYaoFirst()) {
      CrossService.ins().askForAuction(YaoQuestion.specialLoot);
      this.showLoot();
    } else if (model.isYaoshenDay) {
      CrossService.ins().askForAuction(YaoQuestion.loot);
    }
  }

  /** Shows the countdown, the state of the activity, and whether the player can go there. Runs every second. */
  private update(): void {
    const { isYaoshenDay, yaoActEnd: isOver, openYaoTimes, endYaoTimes } = CrossModel.ins();
    const secondsToStart = Math.max(openYaoTimes - serverNow(), 0);
    const countdown = daysAndClockText(secondsToStart);
    const isPresent = secondsToStart === 0 && !isOver;
    this.view.m_timeTxt.text = countdown;
    this.view.m_enterBtn.grayed = !isYaoshenDay || !isPresent;

    if (isPresent) this.showPage(Page.present);
    else if (!isOver && secondsToStart <= LAST_SECONDS) this.showPage(Page.lastSeconds);
    else this.showPage(Page.other);

    if (serverNow() > endYaoTimes) this.showState('活动已经结束');
    else if (isOver) this.showState(Lang.get('Auction_13'));
    else if (isPresent) this.showState('活动开启中...');
    else this.showState(countdown);
  }

  private showPage(page: number): void {
    const { m_c1, m_timeTxt, m_t0: presentAnimation } = this.view;
    m_c1.selectedIndex = page;
    m_timeTxt.visible = page === Page.lastSeconds;
    if (page !== Page.present) presentAnimation.stop();
    else if (!presentAnimation.playing) presentAnimation.play();
  }

  /** Writes the description: the state of the activity, the servers that take part, and the conditions for rewards. */
  private showState(state: string): void {
    const isCrossServer = GConst.MY_LOGIN_INFO.getServerDay() >= (this.row?.openDay ?? 0);
    const servers = isCrossServer ? ServerGroups.ins().serStr : '本服';
    const share = paramOf(INCOME_SHARE_ROW);
    this.view.m_actTxt.text = Lang.get('CrossYaoBoss_1', state, servers, share, rewardThreshold());
  }

  private enter(): void {
    if (isDemonScene()) {
      notices.tip(Lang.get('Auction_14'));
      return;
    }
    const { row } = this;
    if (!row) {
      Logger.warn(ROW_MISSING);
      return;
    }
    const refusal = findRefusal(row);
    if (refusal) notices.tip(refusal);
    else CrossService.ins().enterDemonGod();
  }

  private showLoot(): void {
    const model = CrossModel.ins();
    this.listLots(model.isYaoFirst() ? model.getBenReardAry() : model.auction.paiPinAry);
  }

  private listLots(lotIds: readonly (number | undefined)[]): void {
    this.lotIds = lotIds;
    this.view.m_c2.selectedIndex = lotIds.length > 0 ? 1 : 0;
    this.view.m_reward.numItems = lotIds.length;
  }

  private showLot(index: number, cell: ItemGrid): void {
    const lot = ConfigData.ins().CrossAuction[this.lotIds[index] ?? 0];
    cell.setData(lot ? lotItem(lot) : null);
  }
}

/** The first parameter of a row of `CommonParams`. */
const paramOf = (row: number): number | undefined => ConfigData.ins().CommonParams[row]?.Params?.[0];

/** The reason why the player can't go to the demon god now, as a text for him; '' if he can. */
function findRefusal(row: KuaFuNoticeRow): string {
  const model = CrossModel.ins();
  if (!model.isYaoshenDay) return Lang.get('CrossYaoBoss_2');
  if (RoleModel.ins().info.zslevel < row.turnLv) return Lang.get('CrossYaoBoss_3', row.turnLv);
  if (serverNow() < model.openYaoTimes)
    return Lang.get(model.isYaoFirst() ? 'CrossYaoBoss_5' : 'CrossYaoBoss_4');
  return model.yaoActEnd ? Lang.get('Auction_13') : '';
}
