import { CopyType } from '../../../../core/enums';
import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { registries } from '../../../../core/registries';
import { UI_GuildBossResultView } from '../../../../gen/GuildBoss';
import { UI_GuildBossBlessing, UI_GuildBossPage } from '../../../../gen/Main';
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

/** Activities in which guilds fight a boss. */
const ROUTES = [123, 124];

/** Brings the boss that the guilds fight. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_GUILD_BOSS, GuildBossWin);
  registries.services.add('guild boss', () => GuildBossService.ins());
  for (const route of ROUTES)
    joinRoutes.set(route, {
      isWindow: true,
      refusal: () => (GuildModel.ins().guildid > 0 ? undefined : '加入公会才能参加活动'),
      join: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_GUILD_BOSS),
      maps: [GConst.SCENE_GUILD_BOSS],
    });
  let blessing: GuildBossBlessing | undefined;
  copyKinds.add(CopyType.GuildBoss, {
    fights: true,
    page: () => makePart(UI_GuildBossPage, GuildBossPage),
    wayOut() {
      blessing ??= makePart(UI_GuildBossBlessing, GuildBossBlessing);
      return { more: blessing, quit: () => GuildBossService.ins().leave() };
    },
  });
  GuildBossModel.ins().ended.add((rank) => {
    const show = () => {
      const result = new GuildBossResultView();
      result.open(rank);
      return result;
    };
    whenCalm({ owner: GuildBossModel, view: UI_GuildBossResultView, show, besideFights: true });
  });
}
