import { GConst } from '../../../../core/GConst';
import { registries } from '../../../../core/registries';
import { GuildBossModel } from './GuildBossModel';
import { GuildBossResultView } from './GuildBossResultView';
import { GuildBossService } from './GuildBossService';
import { GuildBossWin } from './GuildBossWin';

/** Brings the boss that the guilds fight. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_GUILD_BOSS, GuildBossWin);
  registries.services.add(22, 'guild boss', () => GuildBossService.ins());
  GuildBossModel.ins.ended.add((rank) => new GuildBossResultView().open(rank));
}
