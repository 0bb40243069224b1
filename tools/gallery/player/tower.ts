import { GConst } from '../../../src/core/GConst';
import { WindowManager } from '../../../src/core/windows/WindowManager';
import { CopyResultPanel } from '../../../src/features/dungeon/copies/CopyResultPanel';
import { SelectBuffView } from '../../../src/features/dungeon/tower/SelectBuffView';
import { TowerModel } from '../../../src/features/dungeon/tower/TowerModel';
import { TowerView } from '../../../src/features/dungeon/tower/TowerView';
import { GameMainView } from '../../../src/features/hud/GameMainView';
import { MessageAlert } from '../../../src/features/messages/MessageAlert';
import { TeamModel } from '../../../src/model/team/TeamModel';
import { TeamService } from '../../../src/model/team/TeamService';
import { click, clickUntil, contentOf, waitFor } from '../controls';

const TOWN = 12;
const SINGLE_TOWER = 419;
const TEAM_LOBBY = 89;
const TEAM_TOWER = 416;
/** Without a graphics card, a floor can take a minute. */
const FLOOR_SECONDS = 120;

const tower = () => contentOf(TowerView);

/** Enters the tower alone, and chooses a buff. */
export async function enterAlone(): Promise<void> {
  const choice = () => contentOf(SelectBuffView);
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_TOWER);
  await waitFor(() => tower()?.m_single.m_txtCur.text === '1');
  await clickUntil(
    () => tower()?.m_single.m_chargebtn,
    () => GConst.curSceneId === SINGLE_TOWER,
  );
  await click(() => choice()?.m_list);
  await clickUntil(
    () => choice()?.m_sureBtn,
    () => !choice(),
  );
  await waitFor(() => TowerModel.ins().singleBuffArr.length === 1);
}

/** Waits until the player, who fights automatically, has reached a floor of the tower. */
export const reachFloorAlone = (floor: number) =>
  waitFor(() => TowerModel.ins().curSingleIndex >= floor, FLOOR_SECONDS);

/** Goes to the lobby, creates a team there, and enters the tower with it. */
export async function enterWithTeam(): Promise<void> {
  const { WINDOW_MODULE_TOWER, WINDOW_MODULE_TEAM } = GConst;
  const windows = WindowManager.ins();
  windows.openWindow(WINDOW_MODULE_TOWER, [2]);
  await clickUntil(
    () => tower()?.m_team.m_btnTeamChange,
    () => GConst.curSceneId === TEAM_LOBBY,
  );
  if (tower()) throw new Error('the window of the tower is still open');
  windows.openWindow(WINDOW_MODULE_TOWER);
  // Without a team, the button opens the window of teams.
  await clickUntil(
    () => tower()?.m_team.m_btnEntry,
    () => windows.isShow(WINDOW_MODULE_TEAM),
  );
  TeamService.ins().sendTeamCreate();
  await waitFor(() => TeamModel.ins().isMyleader());
  windows.closeWindow(WINDOW_MODULE_TEAM);
  await clickUntil(
    () => tower()?.m_team.m_btnEntry,
    () => GConst.curSceneId === TEAM_TOWER,
  );
}

/** Waits until the team has reached a floor of the tower. */
export const reachFloorWithTeam = (floor: number) =>
  waitFor(() => TowerModel.ins().curTeamIndex >= floor, FLOOR_SECONDS);

/** How often the player can enter the tower with a team today. */
export const countTeamEntries = () => TowerModel.ins().teamEntriesLeft;

/** Leaves the tower with the exit button, and closes the result. */
export async function leave(): Promise<void> {
  const question = () => contentOf(MessageAlert);
  const result = () => contentOf(CopyResultPanel);
  await clickUntil(
    () => contentOf(GameMainView)?.m_copyContainer.m_exitBtn,
    () => question() !== undefined,
  );
  await clickUntil(
    () => question()?.m_sureBtn,
    () => GConst.curSceneId === TOWN,
  );
  await waitFor(result);
  await clickUntil(
    () => result()?.m_frame.m_closeButton,
    () => !result(),
  );
}
