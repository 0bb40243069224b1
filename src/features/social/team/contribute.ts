import { featurePopups } from '../../../core/featurePopups';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { neighbours } from '../../../model/neighbours';
import { ApplyPlyaList } from './ApplyPlyaList';
import { askToJoin } from './askToJoin';
import { InviteTeamList } from './InviteTeamList';
import { InviteTeamTips } from './InviteTeamTips';
import { TeamChatTips } from './TeamChatTips';
import { TeamCreateView } from './TeamCreateView';
import { TeamEditView } from './TeamEditView';
import { TeamModel } from './TeamModel';
import { TeamService } from './TeamService';
import { TeamView } from './TeamView';

/** Brings teams: finding, making and leading them. */
export function contribute(): void {
  const { windows, services } = registries;
  windows.register(GConst.WINDOW_MODULE_TEAM, TeamView);
  windows.register(GConst.WINDOW_MODULE_TEAM_CREATE, TeamCreateView);
  windows.register(GConst.WINDOW_MODULE_TEAM_EDIT, TeamEditView);
  services.add(18, 'teams', () => TeamService.ins());
  featurePopups.register('InviteTeamTips', () => new InviteTeamTips());
  featurePopups.register('ApplyPlyaList', () => new ApplyPlyaList());
  featurePopups.register('InviteTeamList', () => new InviteTeamList());
  featurePopups.register('TeamChatTips', () => new TeamChatTips());

  const service = () => TeamService.ins();
  const model = () => TeamModel.ins;
  Object.assign(neighbours.social, {
    askToJoin,
    sendTeamEnterCopy: () => service().sendTeamEnterCopy(),
    reqCMD2127: () => service().reqCMD2127(),
    myTeamId: () => model().teamId,
    myTeam: () => ({ teamId: model().teamId, type: model().myTeamList?.type ?? 0 }),
    sendTeamList: () => {
      if (model().getTeamMembers()?.length) service().sendTeamList();
    },
    getTeamCfg: () => model().getTeamPanelType(model().myTeamList?.type ?? 0) ?? null,
    isGatherScene: (scene) => Boolean(model().getTeamCfgByEntry(scene)?.sceneType),
    isTeamMember: (id) => model().isTeamMember(id),
  } satisfies Partial<typeof neighbours.social>);
}
