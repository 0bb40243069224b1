import { ConfigData } from '../../../../core/ConfigData';
import { ChatStart } from '../../../../core/enums';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Popup } from '../../../../core/windows/Popup';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { UI_FactionPopupMenuView, type UI_PopupMenuButton } from '../../../../gen/Guild';
import { showHead } from '../../../../ui/exhibits/playerHead';
import { FriendService } from '../../friends/FriendService';
import { expelFromGuild, handOverGuild, inspectPlayer, inviteToTeam } from '../../menus/commonActions';
import { AuthorityType, GuildModel, OptSourceType } from '../GuildModel';
import { Post } from '../GuildRecords';
import { GuildServer } from '../GuildServer';
import type { MenuMember } from '../records';

/** The actions that a menu for a guild member can offer. */
export enum FactionMemberOptType {
  Detail = 0,
  Chat = 1,
  /** Invite the player into the own team. */
  Invite = 2,
  AddFriend = 3,
  /** Make the member the leader. */
  Demise = 4,
  /** Make the member the deputy. */
  Appoint1 = 5,
  /** Make the member an elder. */
  Appoint2 = 6,
  /** Take the member's post away. */
  Dismiss = 7,
  /** Expel the member. */
  Kick = 8,
  /** Ask to replace a leader who has been offline for too long. */
  Accuse = 9,
}

const LABELS: Record<FactionMemberOptType, string> = {
  [FactionMemberOptType.Detail]: '查看',
  [FactionMemberOptType.Chat]: '私聊',
  [FactionMemberOptType.Invite]: '邀请组队',
  [FactionMemberOptType.AddFriend]: '添加好友',
  [FactionMemberOptType.Demise]: '转让会长',
  [FactionMemberOptType.Appoint1]: '任命副会长',
  [FactionMemberOptType.Appoint2]: '任命长老',
  [FactionMemberOptType.Dismiss]: '罢免职位',
  [FactionMemberOptType.Kick]: '逐出公会',
  [FactionMemberOptType.Accuse]: '弹劾',
};

const { Detail, Chat, Invite, AddFriend, Demise, Appoint1, Appoint2, Dismiss, Kick, Accuse } =
  FactionMemberOptType;
/** Actions that need a right, each with that right. They are only possible for members with a lower post. */
const ACTIONS_WITH_RIGHTS = [
  [Demise, AuthorityType.Demise],
  [Appoint1, AuthorityType.Appoint1],
  [Appoint2, AuthorityType.Appoint2],
  [Dismiss, AuthorityType.Dismissal],
  [Kick, AuthorityType.Kick],
] as const;

const DAY_SECONDS = 86_400;
// Height of a menu entry, and the space between two entries, in pixels.
const ROW_HEIGHT = 52;
const ROW_GAP = 10;
/** Height of the pop-up without its entries, in pixels. */
const FRAME_HEIGHT = 114;

/** Whether the leader has been offline for so many days that the own player may ask to replace him. */
function mayAccuse({ states: offlineSince }: MenuMember): boolean {
  const row = ConfigData.ins().FactionImpeach[GuildModel.ins().myPost];
  const days = Math.floor((GConst.MY_LOGIN_INFO.serverTime - offlineSince) / DAY_SECONDS);
  return offlineSince > 0 && row !== undefined && days >= row.time;
}

/** The actions that the menu offers for a member or an applicant. */
export function optionsFor(source: OptSourceType, member: MenuMember): FactionMemberOptType[] {
  const options = [Detail, Chat, Invite, AddFriend];
  if (source === OptSourceType.ApplyList) return options;
  const { post = Post.Member } = member;
  const hasLowerPost = post > GuildModel.ins().myPost;
  if (hasLowerPost) return [...options, ...optionsByRights(post)];
  if (post === Post.Leader && mayAccuse(member)) options.push(Accuse);
  return options;
}

/** The actions that the own player's rights allow for a member with a lower post. */
function optionsByRights(post: number): FactionMemberOptType[] {
  const allowed = ACTIONS_WITH_RIGHTS.filter(([, right]) => GuildModel.ins().checkHasAuthority(right));
  const options = allowed.map(([option]) => option);
  // An ordinary member has no post that could be taken away.
  return post === Post.Member ? options.filter((option) => option !== Dismiss) : options;
}

const ACTIONS: Record<FactionMemberOptType, (member: MenuMember) => void> = {
  [Detail]: inspectPlayer,
  [Chat]({ id, name }) {
    const data = [ChatStart.Whisper, id, name];
    WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_CHAT, data);
  },
  [Invite]: inviteToTeam,
  [AddFriend]: ({ id, name }) => FriendService.ins().reqFriendAdd(name, id),
  [Demise]: handOverGuild,
  [Appoint1]({ id }) {
    const isTaken = GuildModel.ins().factionMemberData.some(({ post }) => post === Post.Deputy);
    if (isTaken) notices.tip('副会长职位已达上限');
    else GuildServer.ins().appoint(id, Post.Deputy);
  },
  [Appoint2]: ({ id }) => GuildServer.ins().appoint(id, Post.Elder),
  [Dismiss]: ({ id }) => GuildServer.ins().appoint(id, Post.Member),
  [Kick]: expelFromGuild,
  [Accuse]: () => GuildServer.ins().accuseLeader(),
};

/** The menu of a member or an applicant in the guild window. */
export class FactionPopupMenuView extends Popup<
  UI_FactionPopupMenuView,
  { source: OptSourceType; member: MenuMember }
> {
  private options: readonly FactionMemberOptType[] = [];

  constructor() {
    super(UI_FactionPopupMenuView);
  }

  /** Opens the menu. `source` is the list in which the player was clicked. */
  updataData(source: OptSourceType, member: MenuMember): void {
    this.open({ source, member });
  }

  override InitUI(): void {
    const list = this.view.m_menuList;
    list.itemRenderer = (index, cell) => this.showOption(index, cell);
  }

  override onShown(): void {
    // When the own player gets another post, his rights change, and so does the menu.
    this.scope.on(FactionEvent.FACTION_MYPOST_CHANGE, this.fill);
    this.scope.on(FactionEvent.GET_FACTIONINFO, this.hideWithoutGuild);
    this.scope.on(FactionEvent.GET_FACTIONPLAY, this.updateMember);
  }

  private hideWithoutGuild(): void {
    if (!GuildModel.ins().hasGuild()) this.hide();
  }

  /** Updates the menu when the list of members has changed. Closes it if the member has left the guild. */
  private updateMember(): void {
    const { source, member } = this.data;
    if (source !== OptSourceType.MemberList) return;
    const newRecord = GuildModel.ins().factionMemberData.find(({ id }) => id === member.id);
    if (!newRecord) {
      this.hide();
      return;
    }
    this.data = { source, member: newRecord };
    this.fill();
  }

  protected override fill(): void {
    const { view } = this;
    const { source, member } = this.data;
    showHead(view.m_head, { sex: member.gender || 1, job: member.job });
    view.m_nameTxt.text = member.name;
    this.options = optionsFor(source, member);
    const rows = Math.ceil(this.options.length / 2);
    view.m_menuList.height = ROW_HEIGHT * rows + ROW_GAP * (rows - 1);
    this.height = view.m_menuList.height + FRAME_HEIGHT;
    view.m_menuList.numItems = this.options.length;
  }

  private showOption(index: number, button: UI_PopupMenuButton): void {
    const option = this.options[index];
    button.title = LABELS[option];
    button.setClick(this, () => this.runOption(option));
  }

  private runOption(option: FactionMemberOptType): void {
    const { member } = this.data;
    this.hide();
    ACTIONS[option](member);
  }
}
