import { FactionEvent } from '../../../core/events/FactionEvent';
import { UI_InviteTeamTips, type UI_TeamInviteItem } from '../../../gen/Team';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { escapeMarkup } from '../../../toolkit';
import { FriendEvent } from '../friends/FriendEvent';
import { FriendModel } from '../friends/FriendModel';
import { FriendService } from '../friends/FriendService';
import { guildText } from '../friends/guildText';
import { GuildModel } from '../guild/GuildModel';
import { GuildServer } from '../guild/GuildServer';
import { TeamPopup } from './TeamPopup';

/**
 * The looks of a row in lists of invitations. `open`: the player can be invited. `invited`: he was invited.
 * `received`: he has invited the own player.
 */
export const InviteRow = { open: 0, invited: 1, received: 2 } as const;

/** Index of the tab with friends. The other tab shows guild members. */
const FRIENDS = 0;
/** The server sends lists in pages. With pages of this size, the first page contains all guild members. */
const GUILD_PAGE_SIZE = 255;
/** Only players of at least this level can be invited. */
const MIN_LEVEL = 70;

/** A player who can be invited. */
interface Candidate {
  id: number;
  name: string;
  guild: string;
  level: number;
  sex: number;
  job: number;
}

const isFit = ({ id, level }: { id: number; level: number }) =>
  level >= MIN_LEVEL && !TeamModel.ins().isTeamMember(id);

/** The players who can be invited: friends who are online and in no team, or guild members who are online. */
export function candidates(tab: number): Candidate[] {
  if (tab === FRIENDS) {
    const friends = FriendModel.ins().getFriendList();
    return friends
      .filter((friend) => friend.state === 0 && friend.online === 1 && isFit(friend))
      .map(({ id, name, faction, level, sex, job }) => ({ id, name, guild: faction, level, sex, job }));
  }
  const { id: own, faction } = RoleModel.ins().info;
  return GuildModel.ins()
    .factionMemberOlData.filter((member) => member.id !== 0 && member.id !== own && isFit(member))
    .map(({ id, name, level, gender, job }) => ({ id, name, guild: faction, level, sex: gender, job }));
}

/** Invites friends and guild members into the own team. */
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
    GuildServer.ins().askForMembers(GUILD_PAGE_SIZE, 1, 1);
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

  private showRow(index: number, row: UI_TeamInviteItem): void {
    const candidate = this.candidates[index];
    const isInvited = TeamModel.ins().InviteId.includes(candidate.id);
    row.m_c1.selectedIndex = isInvited ? InviteRow.invited : InviteRow.open;
    row.m_playName.text = escapeMarkup(candidate.name);
    row.m_guild.text = guildText(candidate.guild);
    row.m_head.setData(candidate);
    row.m_InviteBtn.setClick(this, () => TeamService.ins().sendTeamInviteReq(candidate.id));
  }
}
