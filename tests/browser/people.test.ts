import { expect, it } from 'vitest';
import { clickNode, clickUntil, enterGame, run, serveClient, waitForValue } from './client';

const openPage = serveClient();

const TEAM = 'view(GConst.WINDOW_MODULE_TEAM)';
const CHAT = 'view(GConst.WINDOW_MODULE_CHAT)';
const TEAM_CHANNEL = 3;
const TEAM_MODEL = 'client.TeamModel.ins()';
/** The list of team members that opens when a player types an @. */
const MEMBER_LIST = 'Root.children.find((one) => one.m_searchBtn)?.m_list';

/** Enters the game and opens the window of teams. */
async function enterWithTeamWindow(name: string) {
  const player = await enterGame(openPage, name, ['add_level_60']);
  await run(player.page, 'windows.openWindow(GConst.WINDOW_MODULE_TEAM)');
  return player;
}

it('forms a team of two players, and one mentions the other in the chat; leaving the team removes the marks', async () => {
  const { page: captain, errors: captainErrors } = await enterWithTeamWindow('captain');
  const { page: guest, errors: guestErrors } = await enterWithTeamWindow('guest');
  await waitForValue(captain, `Boolean(${TEAM}?.m_viewNearTeam)`, true);
  await clickUntil(captain, `${TEAM}.m_viewNearTeam.m_btnCreate`, `${TEAM_MODEL}.teamId > 0`);
  const teamId = await run(captain, `return ${TEAM_MODEL}.teamId`);

  // The new team is the first in the list, because it has the most free places.
  await run(guest, 'client.TeamService.ins().sendTeamNearbyTeamList()');
  await waitForValue(guest, `${TEAM_MODEL}.teamList[0]?.teamId`, teamId);
  const applyButton = `${TEAM}.m_viewNearTeam.m_listItem.getItem(0).m_btnCreate`;
  await clickUntil(guest, applyButton, `${TEAM_MODEL}.applyId.includes(${teamId})`);
  const guestId = await run(guest, 'return RoleModel.ins().info.id');
  await run(captain, 'client.featurePopups.open("ApplyPlyaList")');
  const applicantIndex = `${TEAM_MODEL}.applyPlyaArr.findIndex((one) => one.playID === ${guestId})`;
  await waitForValue(captain, `${applicantIndex} >= 0`, true);
  await clickNode(captain, `Root.topWindow.view.m_list.getItem(${applicantIndex}).m_consentBtn`);
  await waitForValue(guest, `${TEAM_MODEL}.teamId`, teamId);

  for (const page of [captain, guest]) {
    await run(page, 'Root.topWindow?.hide(); windows.closeWindow(GConst.WINDOW_MODULE_TEAM)');
    await run(page, 'windows.openWindow(GConst.WINDOW_MODULE_CHAT)');
    await waitForValue(page, `Boolean(${CHAT}?.m_tab3)`, true);
  }
  await clickUntil(captain, `${CHAT}.m_tab3`, `${CHAT}.m_tab.selectedPage === '${TEAM_CHANNEL}'`);
  await clickNode(captain, `${CHAT}.m_inputText`);
  await captain.keyboard.type('@');
  await waitForValue(captain, `${MEMBER_LIST}?.numItems`, 1);
  await clickNode(captain, `${MEMBER_LIST}.getItem(0)`);
  await captain.keyboard.type('hello');
  await captain.keyboard.press('Enter');
  await waitForValue(guest, `${CHAT}.m_tab3.m_isred.selectedIndex`, 1);
  await clickUntil(guest, `${CHAT}.m_tab3`, `${CHAT}.m_atTip.visible`);

  await run(guest, 'client.TeamService.ins().sendTeamLeave()');
  const channelAndMarks = `[${CHAT}.m_c1.selectedIndex, ${CHAT}.m_tab3.m_isred.selectedIndex, ${CHAT}.m_atTip.visible]`;
  await waitForValue(guest, channelAndMarks, [2, 0, false]);
  expect([...captainErrors, ...guestErrors]).toEqual([]);
}, 180_000);
