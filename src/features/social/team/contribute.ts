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
import { chatAnswers } from '../../chat/chatLinks';
import { audiences } from '../../chat/people';
import { ApplyPlyaList } from './ApplyPlyaList';
import { askToJoin } from './askToJoin';
import { InviteTeamList } from './InviteTeamList';
import { InviteTeamTips } from './InviteTeamTips';
import { TeamChatTips } from './TeamChatTips';
import { TeamCreateView } from './TeamCreateView';
import { TeamEditView } from './TeamEditView';
import { TeamView } from './TeamView';

const isGatherScene = (scene: number) => Boolean(TeamModel.ins().getTeamCfgByEntry(scene)?.sceneType);

/** The team's members are somewhere else now, and its panel has its place on some scenes. */
function enterScene(scene: number): void {
  const model = TeamModel.ins();
  const bus = Observer.ins();
  if (model.getTeamMembers()?.length) TeamService.ins().sendTeamList();
  if (isGatherScene(scene)) bus.notify(GameEvent.CHECK_TASK_TAB, [0]);
  if (scene === GConst.SCENE_MAIN_CITY && isGatherScene(GConst.oldSceneId))
    bus.notify(GameEvent.CHECK_TASK_TAB, [1]);
  if (RoleModel.ins().info.groupid > 0)
    bus.notify(GameEvent.CHANGE_TEAM_OR_TASK_PANEL, [
      model.getTeamPanelType(model.myTeamList?.type ?? 0) ?? null,
    ]);
}

/** Brings teams: finding, making and leading them. */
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
  chatAnswers.jointeam = ([leader, name, type, team]) =>
    askToJoin({ leader: Number(leader), name, type: Number(type), team: Number(team) });
  sceneEntered.add(enterScene);
}
