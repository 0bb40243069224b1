import { CopyType } from '../../../../core/enums';
import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { registries } from '../../../../core/registries';
import { UI_GuildBossResultView } from '../../../../gen/GuildBoss';
import { UI_GuildBossBlessing, UI_GuildBossPage } from '../../../../gen/Main';
import { OnHookManager } from '../../../../play/auto/OnHookManager';
import { copyKinds } from '../../../../ui/copies/copyKinds';
import { makePart } from '../../../../ui/copies/makePart';
import { joinRoutes } from '../../../../ui/joinRoutes';
import { whenCalm } from '../../../../ui/whenCalm';
import { GuildModel } from '../GuildModel';
import { GuildBossBlessing } from './GuildBossBlessing';
import { GuildBossModel } from './GuildBossModel';
import { GuildBossPage } from './GuildBossPage';
import { GuildBossResultView } from './GuildBossResultView';
import { GuildBossService } from './GuildBossService';
import { GuildBossWin } from './GuildBossWin';

/** Rows of the table `DailyAct` for the activities in which guilds fight a boss. */
const ACTIVITIES = [123, 124];

/** Registers everything about the boss that the guilds fight. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_GUILD_BOSS, GuildBossWin);
  registries.services.add('guild boss', () => GuildBossService.ins());
  addActivities();
  addDungeon();
  GuildBossModel.ins().ended.add(showResult);
}

/** A click on the guild boss in the list of daily activities opens its window. */
function addActivities(): void {
  for (const activity of ACTIVITIES) {
    joinRoutes.set(activity, {
      isWindow: true,
      refusal: () => (GuildModel.ins().guildid > 0 ? undefined : '加入公会才能参加活动'),
      join: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_GUILD_BOSS),
      maps: [GConst.SCENE_GUILD_BOSS],
    });
  }
}

/** Shows the ranking and the blessings while the player is on the boss's map. */
function addDungeon(): void {
  let blessing: GuildBossBlessing | undefined;
  copyKinds.add(CopyType.GuildBoss, {
    fights: true,
    page: () => makePart(UI_GuildBossPage, GuildBossPage),
    wayOut() {
      blessing ??= makePart(UI_GuildBossBlessing, GuildBossBlessing);
      return { more: blessing, quit: () => GuildBossService.ins().leave() };
    },
  });
}

/** Ends the automatic fight, and opens the pop-up with the result. `rank` is the place of the own guild. */
function showResult(rank: number): void {
  OnHookManager.ins().stop();
  const show = () => {
    const result = new GuildBossResultView();
    result.open(rank);
    return result;
  };
  whenCalm({ owner: GuildBossModel, view: UI_GuildBossResultView, show, besideFights: true });
}
