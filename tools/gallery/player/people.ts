import { GConst } from '../../../src/core/GConst';
import { featurePopups } from '../../../src/core/windows/featurePopups';
import { WindowManager } from '../../../src/core/windows/WindowManager';
import { ChatPlayerAlert } from '../../../src/features/chat/ChatPlayerAlert';
import { ChatWin } from '../../../src/features/chat/ChatWin';
import { ApplyPlyaList } from '../../../src/features/social/team/ApplyPlyaList';
import { TeamView } from '../../../src/features/social/team/TeamView';
import { RoleModel } from '../../../src/model/role/RoleModel';
import { TeamModel } from '../../../src/model/team/TeamModel';
import { TeamService } from '../../../src/model/team/TeamService';
import { Root } from '../../../src/toolkit';
import { click, clickUntil, contentOf, waitFor } from '../controls';

const TEAM_CHANNEL = '3';

const nearbyTeams = () => contentOf(TeamView)?.m_viewNearTeam;
const chat = () => contentOf(ChatWin);
/** The list of team members that opens when a player types an @. */
const memberList = () => Root.children.find((one) => one instanceof ChatPlayerAlert)?.m_list;

export const teamId = () => TeamModel.ins().teamId;

/** Creates a team and returns its id. */
export async function createTeam(): Promise<number> {
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM);
  await clickUntil(
    () => nearbyTeams()?.m_btnCreate,
    () => teamId() > 0,
  );
  return teamId();
}

/** Asks to join a team that was just created. Returns the player's id. */
export async function applyFor(team: number): Promise<number> {
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM);
  TeamService.ins().sendTeamNearbyTeamList();
  // The new team is the first in the list, because it has the most free places.
  await waitFor(() => TeamModel.ins().teamList[0]?.teamId === team);
  await clickUntil(
    () => nearbyTeams()?.m_listItem.getItem(0)?.m_btnCreate,
    () => TeamModel.ins().applyId.includes(team),
  );
  return RoleModel.ins().info.id;
}

/** Lets a player join the team. */
export async function accept(player: number): Promise<void> {
  const findApplicant = () => TeamModel.ins().applyPlyaArr.findIndex(({ playID }) => playID === player);
  featurePopups.open('ApplyPlyaList');
  await waitFor(() => findApplicant() >= 0);
  await click(() => contentOf(ApplyPlyaList)?.m_list.getItem(findApplicant())?.m_consentBtn);
}

export const leaveTeam = () => TeamService.ins().sendTeamLeave();

/** Opens the chat instead of the windows of teams. */
export async function openChat(): Promise<void> {
  contentOf(ApplyPlyaList)?.m_frame.m_closeButton.click();
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_TEAM);
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CHAT);
  await waitFor(chat);
}

/** Chooses the team's channel, and sets the focus to the text field. */
export async function writeToTeam(): Promise<void> {
  await clickUntil(
    () => chat()?.m_tab3,
    () => chat()?.m_tab.selectedPage === TEAM_CHANNEL,
  );
  await click(() => chat()?.m_inputText);
}

/** Chooses the only player in the list that opens after an @. */
export async function mentionOnlyMember(): Promise<void> {
  await waitFor(() => memberList()?.numItems === 1);
  await click(() => memberList()?.getItem(0));
}

/** Waits for the mark on the team's channel, and opens the channel. It must say that the player was mentioned. */
export async function openMention(): Promise<void> {
  await waitFor(() => chat()?.m_tab3.m_isred.selectedIndex === 1);
  await clickUntil(
    () => chat()?.m_tab3,
    () => chat()?.m_atTip.visible === true,
  );
}

/** The open channel of the chat, and the marks that show that the player was mentioned in his team. */
export const readChat = () => ({
  channel: chat()?.m_c1.selectedIndex,
  isTabMarked: chat()?.m_tab3.m_isred.selectedIndex === 1,
  hasMention: chat()?.m_atTip.visible,
});
