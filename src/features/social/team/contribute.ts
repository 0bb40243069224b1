import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { sceneEntered } from '../../../play/sceneWindows';
import { Chat } from '../../chat/Chat';
import { chatLinkHandlers } from '../../chat/chatLinks';
import { audiences } from '../../chat/people';
import { ApplyPlyaList } from './ApplyPlyaList';
import { askToJoin } from './askToJoin';
import { InviteTeamList } from './InviteTeamList';
import { InviteTeamTips } from './InviteTeamTips';
import { TeamChatTips } from './TeamChatTips';
import { TeamCreateView } from './TeamCreateView';
import { TeamEditView } from './TeamEditView';
import { TeamView } from './TeamView';

/**
 * Values that the event `CHECK_TASK_TAB` passes: the panel beside the map shows the team, or the tab that was open
 * before.
 */
const SHOW_TEAM = 0;
const SHOW_PREVIOUS = 1;

/** Whether this is a map on which players meet to form teams. */
const isMeetingMap = (scene: number) => Boolean(TeamModel.ins().getTeamCfgByEntry(scene)?.sceneType);

/** Called when the player has come to another map. Updates the team panel in the main window. */
function updateTeamPanel(scene: number): void {
  const model = TeamModel.ins();
  const bus = Observer.ins();
  // The team members may have changed maps, too, so ask the server for new data.
  if (model.getTeamMembers()?.length) TeamService.ins().sendTeamList();
  if (isMeetingMap(scene)) bus.notify(GameEvent.CHECK_TASK_TAB, [SHOW_TEAM]);
  const returnsToTown = scene === GConst.SCENE_MAIN_CITY && isMeetingMap(GConst.oldSceneId);
  if (returnsToTown) bus.notify(GameEvent.CHECK_TASK_TAB, [SHOW_PREVIOUS]);
  if (RoleModel.ins().info.groupid <= 0) return;
  const goal = model.getTeamPanelType(model.myTeamList?.type ?? 0) ?? null;
  bus.notify(GameEvent.CHANGE_TEAM_OR_TASK_PANEL, [goal]);
}

/** Called when the player clicks the link of a team that looks for members. */
function askByLink([leader, ...fields]: readonly string[]): void {
  // The captain's name stands before the last two numbers, and may contain commas.
  const [type, team] = fields.slice(-2).map(Number);
  askToJoin({ leader: Number(leader), name: fields.slice(0, -2).join(','), type, team });
}

/** Registers the windows and services for teams. */
export function contribute(): void {
  const { windows, services } = registries;
  windows.register(GConst.WINDOW_MODULE_TEAM, TeamView);
  windows.register(GConst.WINDOW_MODULE_TEAM_CREATE, TeamCreateView);
  windows.register(GConst.WINDOW_MODULE_TEAM_EDIT, TeamEditView);
  services.add('teams', () => TeamService.ins());
  featurePopups.register('InviteTeamTips', () => new InviteTeamTips());
  featurePopups.register('ApplyPlyaList', () => new ApplyPlyaList());
  featurePopups.register('InviteTeamList', () => new InviteTeamList());
  featurePopups.register('TeamChatTips', () => new TeamChatTips());

  audiences.set(Chat.CHAT_CHANNEL_TEAM, { list: () => TeamModel.ins().getTeamAry() });
  chatLinkHandlers.jointeam = askByLink;
  sceneEntered.add(updateTeamPanel);
}
