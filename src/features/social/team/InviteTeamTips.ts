import { FactionEvent } from '../../../core/events/FactionEvent';
import { UI_InviteTeamTips, type UI_TeamInviteItem } from '../../../gen/Team';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { escapeMarkup, type UiObject } from '../../../toolkit';
import { FriendEvent } from '../friends/FriendEvent';
import { FriendModel } from '../friends/FriendModel';
import { FriendService } from '../friends/FriendService';
import { guildText } from '../friends/guildText';
import { GuildModel } from '../guild/GuildModel';
import { GuildServer } from '../guild/GuildServer';
import type { PlayHeadItem } from './PlayHeadItem';
import { TeamPopup } from './TeamPopup';

/** How a row about an invitation looks. */
export const InviteRow = { offered: 0, invited: 1, asked: 2 } as const;

const FRIENDS = 0;
const GUILD_PAGE = 255;
const LEAST_LEVEL = 70;

interface Candidate {
  id: number;
  name: string;
  guild: string;
  level: number;
  sex: number;
  job: number;
}

const isFit = ({ id, level }: { id: number; level: number }) =>
  level >= LEAST_LEVEL && !TeamModel.ins().isTeamMember(id);

/** Whom the player may invite: friends, or people of his guild. */
export function candidates(tab: number): Candidate[] {
  if (tab === FRIENDS) {
    const friends = FriendModel.ins().getFriendList();
    return friends
      .filter((one) => one.state === 0 && one.online === 1 && isFit(one))
      .map(({ id, name, faction, level, sex, job }) => ({ id, name, guild: faction, level, sex, job }));
  }
  const { id: own, faction } = RoleModel.ins().info;
  return GuildModel.ins()
    .factionMemberOlData.filter((one) => one.id !== 0 && one.id !== own && isFit(one))
    .map(({ id, name, level, gender, job }) => ({ id, name, guild: faction, level, sex: gender, job }));
}

/** Invites friends and people of the own guild. */
export class InviteTeamTips extends TeamPopup<UI_InviteTeamTips> {
  private candidates: Candidate[] = [];

  constructor() {
    super(UI_InviteTeamTips);
  }

  override InitUI(): void {
    super.InitUI();
    this.view.m_list.renderOwner = this;
    this.view.m_list.itemRenderer = this.showRow;
  }

  override onShown(): void {
    const { scope } = this;
    const { m_c1 } = this.view;
    FriendService.ins().reqFriendList();
    GuildServer.ins().askForMembers(GUILD_PAGE, 1, 1);
    scope.on(TeamEvent.UPDATA_APPLY_PLAY, this.draw);
    scope.on(TeamEvent.GET_TEAM_INVITE_REQ_RESULT, this.find);
    scope.on(FriendEvent.GET_FRIEND_LIST, this.find);
    scope.on(FactionEvent.GET_FACTIONPLAY, this.find);
    m_c1.setSilently(-1);
    m_c1.listen('change', this, this.find);
    scope.onRelease(() => m_c1.unlisten('change', this, this.find));
    m_c1.selectedIndex = FRIENDS;
  }

  override onHide(): void {
    this.view.m_list.numItems = 0;
  }

  private find(): void {
    this.candidates = candidates(this.view.m_c1.selectedIndex);
    this.view.m_notData.visible = this.candidates.length === 0;
    this.draw();
  }

  private draw(): void {
    this.view.m_list.numItems = this.candidates.length;
  }

  private showRow(index: number, cell: UiObject): void {
    const row = cell as UI_TeamInviteItem;
    const one = this.candidates[index];
    row.m_c1.selectedIndex = TeamModel.ins().InviteId.includes(one.id)
      ? InviteRow.invited
      : InviteRow.offered;
    row.m_playName.text = escapeMarkup(one.name);
    row.m_guild.text = guildText(one.guild);
    (row.m_head as PlayHeadItem).setData(one);
    row.m_InviteBtn.setClick(this, () => TeamService.ins().sendTeamInviteReq(one.id));
  }
}
