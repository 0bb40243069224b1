import { ZelLang } from '../../../core/texts/ZelLang';
import { Popup } from '../../../core/windows/Popup';
import { UI_PlayInfoTip } from '../../../gen/Email';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { type ItemClick, Packages } from '../../../toolkit';
import { showHead } from '../../../ui/exhibits/playerHead';
import { inspectPlayer, openPrivateChat } from '../menus/commonActions';
import { FriendModel } from './FriendModel';
import { FriendService } from './FriendService';
import { FriendTab } from './FriendTab';
import type { FriendVo } from './FriendVo';
import { guildText } from './guildText';

/**
 * Places from which the pop-up can be opened, apart from the friends panel. For the friends panel, the values of
 * `FriendTab` are used.
 */
export enum TipsBtnItem {
  /** The member list of the own team. */
  TYPE5 = 5,
}

/** A button of the pop-up. */
interface Action {
  label: string;
  run: (player: FriendVo) => void;
}

/** Height of a row of buttons, in pixels. */
const ROW_HEIGHT = 64;
/** Pixels below the last row of buttons. */
const SPACE_BELOW = 6;

/** Functions that remove a player from a tab of the friends panel, by tab. The argument is the player's id. */
const REMOVALS: Record<number, (id: number) => void> = {
  [FriendTab.chats]: (id) => FriendModel.ins().removeChat(id),
  [FriendTab.friends]: (id) => FriendService.ins().reqFriendDelete(id),
  [FriendTab.blacklist]: (id) => FriendService.ins().reqFriendDeleteBlackName(id),
};

// Actions with a label from the text table are functions: the table isn't loaded yet when this file is.
const chat: Action = { label: '私  聊', run: openPrivateChat };
const inspect = (): Action => ({ label: ZelLang.getLang('player_menu_3'), run: inspectPlayer });
const addFriend = (): Action => ({
  label: ZelLang.getLang('player_menu_4'),
  run: ({ name, id }) => FriendService.ins().reqFriendAdd(name, id),
});
const block = (): Action => ({
  label: ZelLang.getLang('player_menu_5'),
  run: ({ name, id }) => FriendService.ins().reqFriendAddBlackName(name, id),
});
const askToLead: Action = { label: '申请带队', run: () => TeamService.ins().askForLead() };
const expelFromTeam: Action = { label: '请离队伍', run: ({ id }) => TeamService.ins().sendTeamKickedOut(id) };

/** The buttons that are shown for a player. `kind` is a tab of the friends panel, or a `TipsBtnItem`. */
export function actionsFor(player: FriendVo, kind: number): Action[] {
  return kind === TipsBtnItem.TYPE5 ? teamActions(player) : friendPanelActions(player, kind);
}

/** The buttons for a member of the own team. */
function teamActions({ id }: FriendVo): Action[] {
  const { teamId, leader } = TeamModel.ins();
  const actions = [inspect(), chat];
  if (!FriendModel.ins().hasFriend(id)) actions.push(addFriend());
  if (teamId <= 0) return actions;
  if (leader === id) actions.push(askToLead);
  else if (leader === RoleModel.ins().info.id) actions.push(expelFromTeam);
  return actions;
}

/** The buttons for a player in a list of the friends panel. */
function friendPanelActions({ id }: FriendVo, tab: number): Action[] {
  const remove: Action = { label: '移出列表', run: (player) => REMOVALS[tab](player.id) };
  const ofTab: Record<number, Action[]> = {
    [FriendTab.friends]: [inspect(), chat, remove],
    [FriendTab.blacklist]: [inspect(), remove],
    [FriendTab.foes]: [inspect(), chat],
    [FriendTab.chats]: [inspect(), remove],
  };
  const actions = ofTab[tab];
  const model = FriendModel.ins();
  if (tab !== FriendTab.blacklist && !model.hasFriend(id)) actions.push(addFriend());
  if (!model.hasBlack(id)) actions.push(block());
  return actions;
}

/** A pop-up with a player's name, level and guild, and buttons such as "chat" or "add friend". */
export class PlayInfoTipView extends Popup<UI_PlayInfoTip, readonly [player: FriendVo, kind: number]> {
  private actions: Action[] = [];

  constructor() {
    super(UI_PlayInfoTip);
    Packages.bind(UI_PlayInfoTip.URL, UI_PlayInfoTip);
  }

  override InitUI(): void {
    const { m_btnlist } = this.view;
    m_btnlist.itemRenderer = (i, button) => {
      button.text = this.actions[i].label;
    };
    m_btnlist.listen('clickItem', this, this.runAction);
  }

  private runAction({ index }: ItemClick): void {
    const [player] = this.data;
    const action = this.actions[index];
    this.hideImmediately();
    action.run(player);
  }

  protected override fill(): void {
    const { view } = this;
    const [player, kind] = this.data;
    view.m_name.text = player.name;
    view.m_lv.text = `${player.level}`;
    view.m_guildName.text = guildText(player.faction);
    showHead(view.m_head, player);
    this.actions = actionsFor(player, kind);
    view.m_btnlist.height = ROW_HEIGHT * Math.ceil(this.actions.length / 2);
    view.m_btnlist.numItems = this.actions.length;
    this.height = view.m_btnlist.y + view.m_btnlist.height + SPACE_BELOW;
  }
}
