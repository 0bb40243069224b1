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

/** Tells the pop-up `ChangeNameAlert` that the player renames his guild, not himself. */
const GUILD_NAME = 0;

/** Registers everything about guilds. */
export function contribute(): void {
  boss();
  addWindow();
  addData();
  addChatAudience();
  addNameCard();
  addMemberMenu();
}

function addWindow(): void {
  const { icons, windows } = registries;
  windows.register(GConst.WINDOW_MODULE_FACTION, FactionView);
  icons.add(
    GConst.WINDOW_MODULE_FACTION,
    { hasRed: () => GuildModel.ins().hasGuildRed() },
    FactionEvent.UPDATE_GUILD_RED,
  );
}

function addData(): void {
  registries.services.add('guilds', () => GuildServer.ins());
  registries.firstMap.add('guild', () => GuildServer.ins().reqGlobalData());
  dayData.received.add(({ donateTimes }) => {
    GuildModel.ins().donateTimes = donateTimes;
  });
  roleHooks.leftGuild.add(() => GuildModel.ins().clearGuild(true));
}

/** Players can mention members of their guild in the guild's chat channel. This provides the list of names. */
function addChatAudience(): void {
  audiences.set(Chat.CHAT_CHANNEL_FACTION, {
    list: () =>
      GuildModel.ins()
        .getMemberAry()
        .map(({ gender: sex, ...member }) => ({ ...member, sex })),
    refresh: () => GuildServer.ins().askForMembers(),
  });
}

/** Registers what happens when the player uses the item that renames the guild. */
function addNameCard(): void {
  featureUses.push({
    isForDoubleClick: true,
    fits: ({ configId }) => configId === ItemConst.CHANGE_NAME_GUILD,
    run() {
      if (GuildModel.ins().isCanUseGuildCard())
        featurePopups.open('ChangeNameAlert', (alert) => alert.setType(GUILD_NAME));
    },
  });
}

/** Opens a menu when the player clicks a member of the guild or an applicant. */
function addMemberMenu(): void {
  let menu: FactionPopupMenuView | undefined;
  GuildModel.ins().memberChosen.add((source, member) => {
    menu ??= new FactionPopupMenuView();
    menu.updataData(source, member);
  });
}
