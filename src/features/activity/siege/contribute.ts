import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { UI_GuildWar, UI_GuildWarExtras } from '../../../gen/Main';
import { UI_GuildWarResultView } from '../../../gen/PkDaily';
import { PKLootModel } from '../../../model/map/PKLootModel';
import { SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { siegeNews } from '../../../model/war/siege';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { whenCalm } from '../../../ui/whenCalm';
import { GuildServer } from '../../social/guild/GuildServer';
import { GuildWarExtras } from './GuildWarExtras';
import { GuildWarResultView } from './GuildWarResultView';
import { GuildWarSceneComp } from './GuildWarSceneComp';
import { leaveSiege } from './leaveSiege';
import { PKDailyWin } from './PKDailyWin';
import { SiegeService } from './SiegeService';
import { SiegeWarfareNoticeView } from './SiegeWarfareNoticeView';

/** Brings the siege, in which guilds fight for the city. */
export function contribute(): void {
  const { windows, services, enterGameScene, icons } = registries;
  const model = SiegeWarModel.ins();
  windows.register(GConst.WINDOW_PK_DAILY, PKDailyWin);
  windows.register(GConst.WINDOW_MODULE_WARFARESUB_NOTICE, SiegeWarfareNoticeView);
  services.add('siege', () => SiegeService.ins());
  enterGameScene.add('siege', () => GuildServer.ins().reqSwarDetail());
  icons.add(GConst.WINDOW_PK_DAILY, {
    isNew: true,
    hasRed: () => model.guildWarWinRed || PKLootModel.ins().getPkLootRed(),
  });
  // The siege has an icon, but no window of its own.
  icons.add(GConst.WINDOW_MODULE_SIEGEWARFAREVIEW, {
    click: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_PK_DAILY, { tab: 2 }),
  });

  let extras: GuildWarExtras | undefined;
  copyKinds.add(CopyType.GuildWar, {
    fights: false,
    hasNoMonsters: () => GConst.curSceneId === GConst.SCENE_GC_N,
    page: () => makePart(UI_GuildWar, GuildWarSceneComp),
    wayOut() {
      extras ??= makePart(UI_GuildWarExtras, GuildWarExtras);
      return { more: extras, quit: leaveSiege };
    },
  });
  let result: GuildWarResultView | undefined;
  siegeNews.over.add(() => {
    const show = () => {
      result ??= new GuildWarResultView();
      result.open(model.getEnterGuildName());
      return result;
    };
    whenCalm({ owner: siegeNews, view: UI_GuildWarResultView, show, besideFights: true });
  });
}
