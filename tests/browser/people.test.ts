import { expect, it } from 'vitest';
import { becomes, clickAt, clickUntil, drive, run, serveClient } from './client';

const newPage = serveClient();
const TEAM = 'view(GConst.WINDOW_MODULE_TEAM)';
const CHAT = 'view(GConst.WINDOW_MODULE_CHAT)';
const TEAM_CHANNEL = 3;

it('brings two players into a team, where one calls the other by name, and ends with it', async () => {
  const complaints: string[] = [];
  const enter = async (name: string) => {
    const page = await newPage();
    page.on('pageerror', (error) => complaints.push(`${name}: ${error.stack}`));
    await page.goto('/');
    await drive(page, `enterGame('${name}${Date.now()}')`);
    await drive(page, "command('add_level_60')");
    await run(page, 'windows.openWindow(GConst.WINDOW_MODULE_TEAM)');
    return page;
  };
  const [captain, guest] = [await enter('captain'), await enter('guest')];
  await becomes(captain, `Boolean(${TEAM}?.m_viewNearTeam)`, true);
  await clickUntil(captain, `${TEAM}.m_viewNearTeam.m_btnCreate`, 'client.TeamModel.ins().teamId > 0');
  const team = await run(captain, 'return client.TeamModel.ins().teamId');

  // The newest team has the most room: it is the first.
  await run(guest, 'client.TeamService.ins().sendTeamNearbyTeamList()');
  await becomes(guest, 'client.TeamModel.ins().teamList[0]?.teamId', team);
  const apply = `${TEAM}.m_viewNearTeam.m_listItem.getItem(0).m_btnCreate`;
  await clickUntil(guest, apply, `client.TeamModel.ins().applyId.includes(${team})`);
  const id = await run(guest, 'return RoleModel.ins().info.id');
  await run(captain, 'client.featurePopups.open("ApplyPlyaList")');
  const applicant = `client.TeamModel.ins().applyPlyaArr.findIndex((one) => one.playID === ${id})`;
  await becomes(captain, `${applicant} >= 0`, true);
  await clickAt(captain, `Root.topWindow.view.m_list.getItem(${applicant}).m_consentBtn`);
  await becomes(guest, 'client.TeamModel.ins().teamId', team);

  for (const page of [captain, guest]) {
    await run(page, 'Root.topWindow?.hide(); windows.closeWindow(GConst.WINDOW_MODULE_TEAM)');
    await run(page, 'windows.openWindow(GConst.WINDOW_MODULE_CHAT)');
    await becomes(page, `Boolean(${CHAT}?.m_tab3)`, true);
  }
  await clickUntil(captain, `${CHAT}.m_tab3`, `${CHAT}.m_tab.selectedPage === '${TEAM_CHANNEL}'`);
  await clickAt(captain, `${CHAT}.m_inputText`);
  await captain.keyboard.type('@');
  await becomes(captain, 'Root.children.some((one) => one.m_searchBtn && one.m_list.numItems === 1)', true);
  await clickAt(captain, 'Root.children.find((one) => one.m_searchBtn).m_list.getItem(0)');
  await captain.keyboard.type('hello');
  await captain.keyboard.press('Enter');
  await becomes(guest, `${CHAT}.m_tab3.m_isred.selectedIndex`, 1);
  await clickUntil(guest, `${CHAT}.m_tab3`, `${CHAT}.m_atTip.visible`);

  await run(guest, 'client.TeamService.ins().sendTeamLeave()');
  const signs = `[${CHAT}.m_c1.selectedIndex, ${CHAT}.m_tab3.m_isred.selectedIndex, ${CHAT}.m_atTip.visible]`;
  await becomes(guest, signs, [2, 0, false]);
  expect(complaints).toEqual([]);
}, 180_000);
