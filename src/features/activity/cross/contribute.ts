import { CopyType } from '../../../core/enums';
import { CrossEvent } from '../../../core/events/CrossEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import type { IconRule } from '../../../core/IconRegistry';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { serverNow } from '../../../core/serverDate';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_AuctionView } from '../../../gen/CrossAuction';
import { UI_GuaJiPage, UI_YaoShenPage } from '../../../gen/Main';
import { dayData } from '../../../model/day/dayData';
import { sceneEntered, sceneWindows } from '../../../play/sceneWindows';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { whenCalm } from '../../../ui/whenCalm';
import { CrossAuctionView } from './auction/CrossAuctionView';
import { isDemonScene } from './CrossAuction';
import { CrossModel } from './CrossModel';
import { CrossService } from './CrossService';
import { CrossYaoBossView } from './demonGod/CrossYaoBossView';
import { DemonGodSign } from './demonGod/DemonGodSign';
import { YaoShenPage } from './demonGod/YaoShenPage';
import { addFlagFight } from './flagFight';
import { AchievementModel } from './hangUp/AchievementModel';
import { AchievementView } from './hangUp/AchievementView';
import { CrossGuaJiView } from './hangUp/CrossGuaJiView';
import { GuaJiPage } from './hangUp/GuaJiPage';
import { handleMatchReplies } from './match/matchReplies';
import { SpanBattleService } from './SpanBattleService';

const AUCTION = GConst.WINDOW_MODULE_CROSS_AUCTION;
const DEMON_GOD = GConst.WINDOW_MODULE_CROSS_YAO;
const HANG_UP = GConst.WINDOW_MODULE_BATTLEHANGUPVIEW;
/**
 * Two icons open the window of the maps for automatic fights. This is the tab for each icon, by its row in the table
 * `SystemOpenBtnInfo`.
 */
const HANG_UP_TABS: Record<number, number> = { 104: 0, 106: 1 };

/**
 * Adds the cross-server activities: the demon god (a boss) with the auction of his loot, the maps for automatic fights,
 * and the flag fights between two teams.
 */
export function contribute(): void {
  registries.services.add('servers that play together', startServices);
  addDemonGod();
  addAuction();
  addHangUpMaps();
  addFlagFight();
}

function startServices(): void {
  CrossService.ins();
  SpanBattleService.ins();
  handleMatchReplies();
}

function addDemonGod(): void {
  const { windows, icons, startGame } = registries;
  const sign = new DemonGodSign();
  windows.register(DEMON_GOD, CrossYaoBossView);
  icons.add(DEMON_GOD, {
    hasRed: () => sign.isRed,
    time: () => sign.time,
    click: ({ mid }) => {
      sign.click();
      ViewOpenManager.ins().openWindow(mid);
    },
  });
  startGame.add('demon god', () => sign.start());
  copyKinds.add(CopyType.YaoShenBoss, { page: () => makePart(UI_YaoShenPage, YaoShenPage), fights: true });
  for (const scene of [GConst.SCENE_YAOSHEN_BOSS, GConst.SCENE_YAOSHEN_BOSS_1])
    sceneWindows[scene] = () => CrossService.ins().reqYaoShenData();
  sceneEntered.add(() => {
    if (isDemonScene()) WindowManager.ins().closeWindow(DEMON_GOD);
  });
}

function addAuction(): void {
  const { windows, icons } = registries;
  windows.register(AUCTION, CrossAuctionView);
  icons.add(
    AUCTION,
    { isShown: () => CrossModel.ins().auction.isShowAuc() },
    CrossEvent.THE_OPEN_AUCTION,
    CrossEvent.UPDATE_AUCTION_MESSAGE,
    GameEvent.CHANGE_MAP,
  );
  Observer.ins().register(CrossEvent.THE_OPEN_AUCTION, CrossAuctionView, openAuction);
  Observer.ins().register(GameEvent.EXIT_YAOSHENG_MAP, CrossAuctionView, openAuction);
}

/** An auction has begun, or the player has changed maps during one: opens its window if he can take part. */
function openAuction(): void {
  const show = () => {
    if (!CrossModel.ins().auction.isShowAuc()) return null;
    ViewOpenManager.ins().openWindow(AUCTION);
    return WindowManager.ins().getShown(AUCTION);
  };
  whenCalm({ owner: CrossAuctionView, view: UI_AuctionView, show, besideFights: true });
}

function addHangUpMaps(): void {
  const { windows, icons, startGame } = registries;
  windows.register(HANG_UP, CrossGuaJiView);
  windows.register(GConst.WINDOW_MODULE_KUAFU_ACHIEVE, AchievementView);
  const hangUpIcon: IconRule = { hasRed: hasHangUpRed, click: ({ key }) => clickHangUpIcon(key) };
  icons.add(HANG_UP, hangUpIcon, CrossEvent.UPDATE_GUAJI_ACHIEVE);
  sceneEntered.add(startHangUpTime);
  dayData.received.add((day) => AchievementModel.ins().setAchievementData(day.achievements));
  startGame.add('hang-up maps', () => CrossService.ins().askForAchievements());
  copyKinds.add(CopyType.CrossGuaJi, {
    page: () => makePart(UI_GuaJiPage, GuaJiPage),
    fights: true,
    wayOut: () => ({ quit: () => CrossService.ins().leaveHangUpMap() }),
  });
}

/**
 * Whether the icon of the maps for automatic fights has a red dot: a reward can be claimed, the player hasn't clicked
 * the icon yet, or he may still spend time on the maps today.
 */
function hasHangUpRed(): boolean {
  const achievements = AchievementModel.ins();
  return achievements.hasRed() || !CrossModel.ins().guajiRed || achievements.timeLeft > 0;
}

function clickHangUpIcon(key: number): void {
  CrossModel.ins().guajiRed = true;
  const tab = HANG_UP_TABS[key];
  if (tab !== undefined) ViewOpenManager.ins().openWindow(HANG_UP, { tab });
}

/**
 * Called when the player has entered a map. If it is one for automatic fights, his time there is counted from now on.
 */
function startHangUpTime(scene: number): void {
  const isHangUpMap = GConst.SCENE_CROSS_GUAJI_ARR.includes(scene);
  AchievementModel.ins().entryMapTime = isHangUpMap ? serverNow() : 0;
}
