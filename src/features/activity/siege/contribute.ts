import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_GuildWar, UI_GuildWarExtras } from '../../../gen/Main';
import { UI_RedBagRainAniView } from '../../../gen/MainUI';
import { UI_SiegeWarfareNoticeView } from '../../../gen/PkDaily';
import { PKLootModel } from '../../../model/map/PKLootModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { siegeNews } from '../../../model/war/siege';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { joinRoutes } from '../../../ui/joinRoutes';
import { whenCalm } from '../../../ui/whenCalm';
import { GuildModel } from '../../social/guild/GuildModel';
import { GuildServer } from '../../social/guild/GuildServer';
import { GuildWarExtras } from './GuildWarExtras';
import { GuildWarResultView } from './GuildWarResultView';
import { GuildWarSceneComp } from './GuildWarSceneComp';
import { leaveSiege } from './leaveSiege';
import { PKDailyWin } from './PKDailyWin';
import { RedBagRainAniView } from './RedBagRainAniView';
import { SiegeService } from './SiegeService';
import { SiegeWarfareNoticeView } from './SiegeWarfareNoticeView';

const ROUTE = 125;
/** From this level on players see red bags rain. */
const RAIN_LEVEL = 90;
const RAIN_SECONDS = 300;

/** Brings the siege, in which guilds fight for the city. */
export function contribute(): void {
  const { windows, services, enterGameScene, icons } = registries;
  const model = SiegeWarModel.ins();
  windows.register(GConst.WINDOW_PK_DAILY, PKDailyWin);
  windows.register(GConst.WINDOW_MODULE_WARFARESUB_NOTICE, SiegeWarfareNoticeView);
  windows.register(GConst.WINDOW_MODULE_REDBAGRAINANIVIEW, RedBagRainAniView);
  services.add(58, 'siege', () => SiegeService.ins());
  enterGameScene.add(12, 'siege', () => GuildServer.ins().reqSwarDetail());
  icons.add(GConst.WINDOW_PK_DAILY, {
    isNew: true,
    hasRed: () => model.guildWarWinRed || PKLootModel.ins().getPkLootRed(),
  });
  const openSiege = () => ViewOpenManager.ins.openWindow(GConst.WINDOW_PK_DAILY, { tab: 2 });
  // The siege has an icon, but no window of its own.
  icons.add(GConst.WINDOW_MODULE_SIEGEWARFAREVIEW, { open: openSiege });
  joinRoutes.set(ROUTE, { isWindow: true, join: openSiege });

  let wasRunning = true;
  Observer.ins().register(SiegeEvent.GET_SEIGE_WARFARE_INFO, model, () => {
    const begins = model.isRunning() && !wasRunning;
    wasRunning = model.isRunning();
    if (begins) whenCalm(callToArms, UI_SiegeWarfareNoticeView, callToArms);
  });

  let extras: GuildWarExtras | undefined;
  copyKinds.add(CopyType.GuildWar, {
    fights: false,
    page: () => makePart(UI_GuildWar, GuildWarSceneComp),
    wayOut() {
      extras ??= makePart(UI_GuildWarExtras, GuildWarExtras);
      return { more: extras, quit: leaveSiege };
    },
  });
  let result: GuildWarResultView | undefined;
  siegeNews.over.add(() => {
    result ??= new GuildWarResultView();
    result.open(model.getEnterGuildName());
  });
  const rain = (start: number) => {
    if (RoleModel.ins().info.level < RAIN_LEVEL) return;
    whenCalm(rain, UI_RedBagRainAniView, () => {
      if (GConst.MY_LOGIN_INFO.serverTime < start + RAIN_SECONDS)
        WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_REDBAGRAINANIVIEW);
    });
  };
  Observer.ins().register(operationEvents.REDBAGRAIN_DOWNTIME, model, (...[, time]) => {
    const wait = Math.max(time - GConst.MY_LOGIN_INFO.serverTime, 0);
    TimerManager.once(wait * 1000, model, rain, [time]);
  });
  Observer.ins().register(GameEvent.CHANGE_MAP, model, () => {
    if (!model.isOnMap()) model.updatePortHpData();
  });
}

/** Members of guilds who are free hear of the siege while it lasts. */
function callToArms(): void {
  if (SiegeWarModel.ins().isRunning() && GuildModel.ins.hasGuild())
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_WARFARESUB_NOTICE);
}
