import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { UI_GuildWar, UI_GuildWarExtras } from '../../../gen/Main';
import { UI_GuildWarResultView, UI_SiegeWarfareNoticeView } from '../../../gen/PkDaily';
import { PKLootModel } from '../../../model/map/PKLootModel';
import { SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { siegeNews } from '../../../model/war/siege';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { joinRoutes } from '../../../ui/joinRoutes';
import { type Shown, whenCalm } from '../../../ui/whenCalm';
import { GuildServer } from '../../social/guild/GuildServer';
import { DailyModel } from '../days/DailyModel';
import { NOTICE_MS } from '../days/reminders';
import { GuildWarExtras } from './GuildWarExtras';
import { GuildWarResultView } from './GuildWarResultView';
import { GuildWarSceneComp } from './GuildWarSceneComp';
import { leaveSiege } from './leaveSiege';
import { PKDailyWin } from './PKDailyWin';
import { refuseWithoutGuild, SiegeService } from './SiegeService';
import { SiegeWarfareNoticeView } from './SiegeWarfareNoticeView';

const INVITATION = GConst.WINDOW_MODULE_WARFARESUB_NOTICE;
/** Number of the siege's tab in the window of fights between players. */
const SIEGE_TAB = 2;

/** The maps of the siege. */
const MAPS = [GConst.SCENE_GC_W, GConst.SCENE_GC_N];

/** Adds the siege, in which guilds fight for the city. */
export function contribute(): void {
  const { windows, services, enterGameScene } = registries;
  windows.register(GConst.WINDOW_PK_DAILY, PKDailyWin);
  windows.register(INVITATION, SiegeWarfareNoticeView);
  services.add('siege', () => SiegeService.ins().begun.add(invitePlayer));
  enterGameScene.add('siege', () => GuildServer.ins().reqSwarDetail());
  siegeNews.over.add(showResult);
  joinRoutes.set(DailyModel.GuildFightAct, { maps: MAPS, refusal: refuseWithoutGuild });
  addIcons();
  addSiegeMap();
}

function addIcons(): void {
  const { icons } = registries;
  icons.add(GConst.WINDOW_PK_DAILY, {
    isNew: true,
    hasRed: () => SiegeWarModel.ins().guildWarWinRed || PKLootModel.ins().getPkLootRed(),
  });
  // The siege has an icon, but no window of its own.
  icons.add(GConst.WINDOW_MODULE_SIEGEWARFAREVIEW, {
    click: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_PK_DAILY, { tab: SIEGE_TAB }),
  });
}

/** Adds what is shown beside the map during a siege. */
function addSiegeMap(): void {
  let extras: GuildWarExtras | undefined;
  copyKinds.add(CopyType.GuildWar, {
    fights: false,
    hasNoMonsters: () => !SiegeWarModel.ins().hasGateToBreak,
    page: () => makePart(UI_GuildWar, GuildWarSceneComp),
    wayOut() {
      extras ??= makePart(UI_GuildWarExtras, GuildWarExtras);
      return { more: extras, quit: leaveSiege };
    },
  });
}

/** A siege has begun: invites the player as soon as that doesn't disturb him. A siege lasts only a few minutes. */
function invitePlayer(): void {
  const owner = SiegeService.ins();
  whenCalm({ owner, view: UI_SiegeWarfareNoticeView, show: openInvitation, isUrgent: true });
}

/**
 * Opens the invitation to the siege. It may stay open until the siege ends, but it holds back other pop-ups only for a
 * moment: after `NOTICE_MS` the returned object says that it no longer shows.
 */
function openInvitation(): Shown | null {
  if (!SiegeService.ins().isInvited) return null;
  const windows = WindowManager.ins();
  windows.openWindowEx(INVITATION);
  const invitation = windows.getShown(INVITATION);
  if (!invitation) return null;
  const holdsOthersUntil = Clock.now + NOTICE_MS;
  return {
    get isShowing() {
      return invitation.isShowing && Clock.now < holdsOthersUntil;
    },
    hideImmediately: () => invitation.hideImmediately(),
  };
}

let resultWindow: GuildWarResultView | undefined;

/** The siege is over: shows which guild has taken the city. */
function showResult(): void {
  const show = () => {
    resultWindow ??= new GuildWarResultView();
    resultWindow.open(SiegeWarModel.ins().getEnterGuildName());
    return resultWindow;
  };
  whenCalm({ owner: siegeNews, view: UI_GuildWarResultView, show, besideFights: true, isUrgent: true });
}
