import { ConfigData } from '../../../../core/ConfigData';
import { ChatStart } from '../../../../core/enums';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Popup } from '../../../../core/windows/Popup';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { UI_FactionPopupMenuView, type UI_PopupMenuButton } from '../../../../gen/Guild';
import type { UiObject } from '../../../../toolkit';
import { showHead } from '../../../../ui/exhibits/playerHead';
import { FriendService } from '../../friends/FriendService';
import { expelFromGuild, handOverGuild, inspectPlayer, inviteToTeam } from '../../menus/commonActions';
import { AuthorityType, GuildModel, OptSourceType } from '../GuildModel';
import { Post } from '../GuildRecords';
import { GuildServer } from '../GuildServer';
import type { MenuMember } from '../records';

export enum FactionMemberOptType {
  Detail = 0,
  Chat = 1,
  Invite = 2,
  AddFriend = 3,
  Demise = 4,
  Appoint1 = 5,
  Appoint2 = 6,
  Dismiss = 7,
  Kick = 8,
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
const RIGHTS = [
  [Demise, AuthorityType.Demise],
  [Appoint1, AuthorityType.Appoint1],
  [Appoint2, AuthorityType.Appoint2],
  [Dismiss, AuthorityType.Dismissal],
  [Kick, AuthorityType.Kick],
] as const;

const DAY = 86_400;
const [ROW, GAP] = [52, 10];
/** The window without its list. */
const FRAME = 114;

/** A leader who has been away for so many days may be put down. */
function mayAccuse({ states }: MenuMember): boolean {
  const row = ConfigData.ins().FactionImpeach[GuildModel.ins().myPost];
  const days = Math.floor((GConst.MY_LOGIN_INFO.serverTime - states) / DAY);
  return states > 0 && row !== undefined && days >= row.time;
}

/** What the player may do with somebody of a list. */
export function optionsFor(source: OptSourceType, member: MenuMember): FactionMemberOptType[] {
  const options = [Detail, Chat, Invite, AddFriend];
  if (source === OptSourceType.ApplyList) return options;
  const guild = GuildModel.ins();
  const { post = Post.Member } = member;
  if (post > guild.myPost)
    for (const [option, right] of RIGHTS) {
      const isPointless = option === Dismiss && post === Post.Member;
      if (guild.checkHasAuthority(right) && !isPointless) options.push(option);
    }
  else if (post === Post.Leader && mayAccuse(member)) options.push(Accuse);
  return options;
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

/** What the player may do with a member or an applicant. */
export class FactionPopupMenuView extends Popup<
  UI_FactionPopupMenuView,
  { source: OptSourceType; member: MenuMember }
> {
  private options: readonly FactionMemberOptType[] = [];

  constructor() {
    super(UI_FactionPopupMenuView);
  }

  /** Opens it for somebody. */
  updataData(source: OptSourceType, member: MenuMember): void {
    this.open({ source, member });
  }

  override InitUI(): void {
    const { m_menuList: list } = this.view;
    list.itemRenderer = (index, cell) => this.showOption(index, cell);
  }

  override onShown(): void {
    // A right that is lost meanwhile takes its button away.
    this.scope.on(FactionEvent.FACTION_MYPOST_CHANGE, this.fill);
    this.scope.on(FactionEvent.GET_FACTIONINFO, () => {
      if (!GuildModel.ins().hasGuild()) this.hide();
    });
    this.scope.on(FactionEvent.GET_FACTIONPLAY, this.follow);
  }

  /** A member who has another post now is offered other things, and one who has left nothing. */
  private follow(): void {
    const { source, member } = this.data;
    if (source !== OptSourceType.MemberList) return;
    const now = GuildModel.ins().factionMemberData.find(({ id }) => id === member.id);
    if (now) {
      this.data = { source, member: now };
      this.fill();
    } else this.hide();
  }

  protected override fill(): void {
    const { view } = this;
    const { source, member } = this.data;
    showHead(view.m_head, { sex: member.gender || 1, job: member.job });
    view.m_nameTxt.text = member.name;
    this.options = optionsFor(source, member);
    const rows = Math.ceil(this.options.length / 2);
    view.m_menuList.height = ROW * rows + GAP * (rows - 1);
    view.height = view.m_menuList.height + FRAME;
    view.m_menuList.numItems = this.options.length;
  }

  private showOption(index: number, cell: UiObject): void {
    const option = this.options[index];
    const button = cell as UI_PopupMenuButton;
    button.title = LABELS[option];
    button.setClick(this, () => {
      const { member } = this.data;
      this.hide();
      ACTIONS[option](member);
    });
  }
}
