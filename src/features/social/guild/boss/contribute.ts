import { CopyType } from '../../../../core/enums';
import { GConst } from '../../../../core/GConst';
import { registries } from '../../../../core/registries';
import { UI_GuildBossBlessing, UI_GuildBossPage } from '../../../../gen/Main';
import { copyKinds } from '../../../../ui/copies/copyKinds';
import { makePart } from '../../../../ui/copies/makePart';
import { GuildBossBlessing } from './GuildBossBlessing';
import { GuildBossModel } from './GuildBossModel';
import { GuildBossPage } from './GuildBossPage';
import { GuildBossResultView } from './GuildBossResultView';
import { GuildBossService } from './GuildBossService';
import { GuildBossWin } from './GuildBossWin';

/** Brings the boss that the guilds fight. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_GUILD_BOSS, GuildBossWin);
  registries.services.add(22, 'guild boss', () => GuildBossService.ins());
  let blessing: GuildBossBlessing | undefined;
  copyKinds.add(CopyType.GuildBoss, {
    fights: true,
    page: () => makePart(UI_GuildBossPage, GuildBossPage),
    wayOut() {
      blessing ??= makePart(UI_GuildBossBlessing, GuildBossBlessing);
      return { more: blessing, quit: () => GuildBossService.ins().send2334() };
    },
  });
  GuildBossModel.ins.ended.add((rank) => new GuildBossResultView().open(rank));
}
