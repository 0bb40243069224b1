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

/** Kind of name that the pop-up `ChangeNameAlert` changes: the name of the guild. */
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

/** Lets players mention the members of their guild in its chat channel. */
function addChatAudience(): void {
  audiences.set(Chat.CHAT_CHANNEL_FACTION, {
    list: () =>
      GuildModel.ins()
        .getMemberAry()
        .map(({ gender: sex, ...member }) => ({ ...member, sex })),
    refresh: () => GuildServer.ins().askForMembers(),
  });
}

/** Adds the use of the item that gives the guild another name. */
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

/** Opens the menu when a member or an applicant is clicked in a list. */
function addMemberMenu(): void {
  let menu: FactionPopupMenuView | undefined;
  GuildModel.ins().memberChosen.add((source, member) => {
    menu ??= new FactionPopupMenuView();
    menu.updataData(source, member);
  });
}
