import { ConfigData } from '../../../../core/ConfigData';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { GameGlobal } from '../../../../core/GameGlobal';
import { GConst } from '../../../../core/GConst';
import { GOperation } from '../../../../core/GOperation';
import { notices } from '../../../../core/notices';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { Popup } from '../../../../core/Popup';
import { WindowManager } from '../../../../core/WindowManager';
import { ZelLang } from '../../../../core/ZelLang';
import { UI_FactionPopupMenuView, type UI_PopupMenuButton } from '../../../../gen/Guild';
import { RoleModel } from '../../../../model/role/RoleModel';
import { escapeMarkup, type UiObject } from '../../../../toolkit';
import { showHead } from '../../../../ui/playerHead';
import { FriendService } from '../../friends/FriendService';
import { TeamService } from '../../team/TeamService';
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

const NAME_COLOUR = 0x84c1ff;
const DAY = 86_400;
const [ROW, GAP] = [52, 10];
/** The window without its list. */
const FRAME = 114;

/** A leader who has been away for so many days may be put down. */
function mayAccuse({ states }: MenuMember): boolean {
  const row = ConfigData.ins.FactionImpeach[GuildModel.ins.myPost];
  const days = Math.floor((GConst.MY_LOGIN_INFO.serverTime - states) / DAY);
  return states > 0 && row !== undefined && days >= row.time;
}

/** What the player may do with somebody of a list. */
export function optionsFor(source: OptSourceType, member: MenuMember): FactionMemberOptType[] {
  const options = [Detail, Chat, Invite, AddFriend];
  if (source === OptSourceType.ApplyList) return options;
  const guild = GuildModel.ins;
  const { post = Post.Member } = member;
  if (post > guild.myPost)
    for (const [option, right] of RIGHTS) {
      const isPointless = option === Dismiss && post === Post.Member;
      if (guild.checkHasAuthority(right) && !isPointless) options.push(option);
    }
  else if (post === Post.Leader && mayAccuse(member)) options.push(Accuse);
  return options;
}

const coloured = ({ name }: MenuMember) => ZelLang.toColor(escapeMarkup(name), NAME_COLOUR);

const ACTIONS: Record<FactionMemberOptType, (member: MenuMember) => void> = {
  [Detail](member) {
    WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_CHECH_PLAYER);
    ViewOpenManager.ins.openWindow(GConst.WINDOW_MODULE_CHECH_PLAYER, member);
  },
  [Chat]({ id, name }) {
    const data = [GOperation.CHAT_EVENT_PRIVATECHAT, id, name];
    WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_CHAT, data);
  },
  [Invite]({ id }) {
    if (RoleModel.ins().info.groupid !== 0) TeamService.ins().sendTeamInviteReq(id);
    else notices.tip(GameGlobal.ins.getLang('team_1832_1'));
  },
  [AddFriend]: ({ id, name }) => FriendService.ins().reqFriendAdd(name, id),
  [Demise](member) {
    const text = `${ZelLang.getLang('factionMember_txt_1')} ${coloured(member)} ？`;
    notices.confirm(text, GuildServer.ins(), () => GuildServer.ins().send2216(member.id, Post.Leader));
  },
  [Appoint1]({ id }) {
    const isTaken = GuildModel.ins.factionMemberData.some(({ post }) => post === Post.Deputy);
    if (isTaken) notices.tip('副会长职位已达上限');
    else GuildServer.ins().send2216(id, Post.Deputy);
  },
  [Appoint2]: ({ id }) => GuildServer.ins().send2216(id, Post.Elder),
  [Dismiss]: ({ id }) => GuildServer.ins().send2216(id, Post.Member),
  [Kick](member) {
    const text = ZelLang.getLang('factionMember_txt_2', coloured(member));
    notices.confirm(text, GuildServer.ins(), () => GuildServer.ins().send2207([member.id]));
  },
  [Accuse]: () => GuildServer.ins().send1914(),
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
      if (!GuildModel.ins.hasGuild()) this.hide();
    });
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
