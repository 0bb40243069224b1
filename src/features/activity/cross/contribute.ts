import { CopyType } from '../../../core/enums';
import { CrossEvent } from '../../../core/events/CrossEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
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
import { answerMatch } from './match/KuaFuMatchModel';
import { SpanBattleService } from './SpanBattleService';

const { WINDOW_MODULE_CROSS_AUCTION: AUCTION, WINDOW_MODULE_CROSS_YAO: DEMON_GOD } = GConst;
const HANG_UP = GConst.WINDOW_MODULE_BATTLEHANGUPVIEW;
/** Icons of the hang-up maps, and the page of the window to which each leads. */
const HANG_UP_TABS: Record<number, number> = { 104: 0, 106: 1 };
const owner = {};

/** The auction begins, or goes on when the player comes back to it. */
function showAuction(): void {
  const open = () => {
    if (!CrossModel.ins().auction.isShowAuc()) return null;
    ViewOpenManager.ins().openWindow(AUCTION);
    return WindowManager.ins().getShown(AUCTION);
  };
  whenCalm({ owner, view: UI_AuctionView, show: open, besideFights: true });
}

function addDemonGod(): void {
  const { windows, icons, startGame } = registries;
  const sign = new DemonGodSign();
  windows.register(DEMON_GOD, CrossYaoBossView);
  windows.register(AUCTION, CrossAuctionView);
  icons.add(DEMON_GOD, {
    hasRed: () => sign.isRed,
    time: () => sign.time,
    click: ({ mid }) => {
      sign.click();
      ViewOpenManager.ins().openWindow(mid);
    },
  });
  // Elsewhere, and before the auction, there is nothing to bid for.
  icons.add(
    AUCTION,
    { isShown: () => CrossModel.ins().auction.isShowAuc() },
    ...[CrossEvent.THE_OPEN_AUCTION, CrossEvent.UPDATE_AUCTION_MESSAGE, GameEvent.CHANGE_MAP],
  );
  startGame.add('demon god', () => sign.start());
  copyKinds.add(CopyType.YaoShenBoss, { page: () => makePart(UI_YaoShenPage, YaoShenPage), fights: true });
  for (const scene of [GConst.SCENE_YAOSHEN_BOSS, GConst.SCENE_YAOSHEN_BOSS_1])
    sceneWindows[scene] = () => CrossService.ins().reqYaoShenData();
  sceneEntered.add(() => {
    if (isDemonScene()) WindowManager.ins().closeWindow(DEMON_GOD);
  });
  Observer.ins().register(CrossEvent.THE_OPEN_AUCTION, owner, showAuction);
  Observer.ins().register(GameEvent.EXIT_YAOSHENG_MAP, owner, showAuction);
}

function addHangUpMaps(): void {
  const { windows, icons, startGame } = registries;
  const achievements = () => AchievementModel.ins();
  windows.register(HANG_UP, CrossGuaJiView);
  windows.register(GConst.WINDOW_MODULE_KUAFU_ACHIEVE, AchievementView);
  icons.add(
    HANG_UP,
    {
      hasRed: () => achievements().hasRed() || !CrossModel.ins().guajiRed || achievements().timeLeft > 0,
      click: ({ key }) => {
        CrossModel.ins().guajiRed = true;
        const tab = HANG_UP_TABS[key];
        if (tab !== undefined) ViewOpenManager.ins().openWindow(HANG_UP, { tab });
      },
    },
    CrossEvent.UPDATE_GUAJI_ACHIEVE,
  );
  sceneEntered.add((scene) => {
    achievements().entryMapTime = GConst.SCENE_CROSS_GUAJI_ARR.includes(scene) ? serverNow() : 0;
  });
  dayData.received.add((day) => achievements().setAchievementData(day.achievements));
  startGame.add('hang-up maps', () => CrossService.ins().askForAchievements());
  copyKinds.add(CopyType.CrossGuaJi, {
    page: () => makePart(UI_GuaJiPage, GuaJiPage),
    fights: true,
    wayOut: () => ({ quit: () => CrossService.ins().leaveHangUpMap() }),
  });
}

/** Brings what servers play together: maps to hang up on, the demon god and the auction of his spoils. */
export function contribute(): void {
  registries.services.add('servers that play together', () => {
    CrossService.ins();
    SpanBattleService.ins();
    answerMatch();
  });
  addDemonGod();
  addHangUpMaps();
  addFlagFight();
}
