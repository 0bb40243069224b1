import { ItemConst } from '../../../core/constants/ItemConst';
import { FactionEvent } from '../../../core/events/FactionEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { dayData } from '../../../model/day/dayData';
import { roleHooks } from '../../../model/role/roleHooks';
import { featureUses } from '../../../ui/menus/itemUses';
import { Chat } from '../../chat/Chat';
import { audiences } from '../../chat/people';
import { contribute as boss } from './boss/contribute';
import { GuildModel } from './GuildModel';
import { GuildServer } from './GuildServer';
import { FactionPopupMenuView } from './window/FactionPopupMenuView';
import { FactionView } from './window/FactionView';

/** The name that the card of guilds changes. */
const GUILD_NAME = 0;

/** Brings the guilds. */
export function contribute(): void {
  boss();
  const { icons, services, windows } = registries;
  windows.register(GConst.WINDOW_MODULE_FACTION, FactionView);
  services.add('guilds', () => GuildServer.ins());
  icons.add(
    GConst.WINDOW_MODULE_FACTION,
    { hasRed: () => GuildModel.ins().hasGuildRed() },
    FactionEvent.UPDATE_GUILD_RED,
  );
  registries.firstMap.add('guild', () => GuildServer.ins().reqGlobalData());
  dayData.received.add(({ donateTimes }) => {
    GuildModel.ins().donateTimes = donateTimes;
  });
  roleHooks.leftGuild.add(() => GuildModel.ins().clearGuild(true));
  audiences.set(Chat.CHAT_CHANNEL_FACTION, {
    list: () =>
      GuildModel.ins()
        .getMemberAry()
        .map(({ gender: sex, ...member }) => ({ ...member, sex })),
    refresh: () => GuildServer.ins().askForMembers(),
  });
  featureUses.push({
    isForDoubleClick: true,
    fits: ({ configId }) => configId === ItemConst.CHANGE_NAME_GUILD,
    run() {
      if (GuildModel.ins().isCanUseGuildCard())
        featurePopups.open('ChangeNameAlert', (alert) => alert.setType(GUILD_NAME));
    },
  });
  let menu: FactionPopupMenuView | undefined;
  GuildModel.ins().memberChosen.add((source, member) => {
    menu ??= new FactionPopupMenuView();
    menu.updataData(source, member);
  });
}
