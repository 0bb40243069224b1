/*
 * Pairs generated classes of the main window with the classes that contain their behaviour. The
 * key is the URL of the generated class, and the library looks it up when it creates a part, so
 * bindAll must run before the main window is built. Each URL is bound once, so no line replaces
 * another and their order is free. The Extensions declarations beside the classes, as in MabiItem,
 * tell only the compiler about such a pair; the calls here make it true at run time.
 */
import {
  UI_AttackList,
  UI_BossList,
  UI_BossTarget,
  UI_CopyContainer,
  UI_CopyPanel,
  UI_ExpEffect,
  UI_Fight,
  UI_HpAndShop,
  UI_MabiItem,
  UI_MapInfo,
  UI_OfferTaskList,
  UI_PlayerTarget,
  UI_PopItemUse1,
  UI_PopItemUse2,
  UI_Quit,
  UI_Rocker,
  UI_RoleInfo,
  UI_SkillQuickBtn,
  UI_SkillQuickView,
  UI_Task,
  UI_TeamSmallSubPanel,
  UI_Top,
  UI_UpGradeList,
} from '../../gen/Main';
import { Rocker } from '../../play/input/Rocker';
import { Packages } from '../../toolkit';
import { AttackListPanel } from '../dungeon/bosses/side/AttackListPanel';
import { AwardBossTaskList } from '../dungeon/bosses/side/AwardBossTaskList';
import { BossListPanel } from '../dungeon/bosses/side/BossListPanel';
import { BossTargetItem } from '../dungeon/bosses/side/BossTargetItem';
import { PlayerTargetItem } from '../dungeon/bosses/side/PlayerTargetItem';
import { UpGradeListView } from '../dungeon/bosses/side/UpGradeListView';
import { CommonExitBtnComp } from '../dungeon/copies/CommonExitBtnComp';
import { CopyContainer } from '../dungeon/copies/CopyContainer';
import { CopyPanel } from '../dungeon/copies/CopyPanel';
import { RaderMiniView } from '../map/RaderMiniView';
import { SkillGrid } from '../skill/bar/SkillGrid';
import { SkillQuickView } from '../skill/bar/SkillQuickView';
import { TeamSmallSubPanel } from '../social/team/TeamSmallSubPanel';
import { TaskQuickPanel } from '../task/panel/TaskQuickPanel';
import { ActTopPanel } from './activity/ActTopPanel';
import { ExpEffectTip } from './ExpEffectTip';
import { FightPanel } from './FightPanel';
import { HpAndPanel } from './HpAndPanel';
import { MabiItem } from './MabiItem';
import { QuickItemButton } from './QuickItemButton';
import { QuickItemCdButton } from './QuickItemCdButton';
import { RoleHeadPanel } from './RoleHeadPanel';

/** Tells the interface library which classes to create for the parts of the main window. */
export const MainBinderEx = {
  bindAll(): void {
    Packages.bind(UI_RoleInfo.URL, RoleHeadPanel);
    // MainViewParts calls findMainRow, findRow and part on this component. They exist only on the
    // bound class, so guides depend on this line.
    Packages.bind(UI_Task.URL, TaskQuickPanel);
    Packages.bind(UI_TeamSmallSubPanel.URL, TeamSmallSubPanel);
    Packages.bind(UI_HpAndShop.URL, HpAndPanel);
    Packages.bind(UI_Fight.URL, FightPanel);
    Packages.bind(UI_MabiItem.URL, MabiItem);
    Packages.bind(UI_MapInfo.URL, RaderMiniView);
    Packages.bind(UI_Rocker.URL, Rocker);
    Packages.bind(UI_Top.URL, ActTopPanel);
    Packages.bind(UI_SkillQuickBtn.URL, SkillGrid);
    // The two buttons look alike in name but differ: this one uses an item from a quick key and
    // shows that item's cooldown, while the next one only blocks itself for 500 ms.
    Packages.bind(UI_PopItemUse1.URL, QuickItemButton);
    Packages.bind(UI_PopItemUse2.URL, QuickItemCdButton);
    Packages.bind(UI_SkillQuickView.URL, SkillQuickView);
    // A list and its rows are separate components and need separate bindings. The rows of this
    // list are UI_PlayerTarget, bound in the next line.
    Packages.bind(UI_AttackList.URL, AttackListPanel);
    Packages.bind(UI_PlayerTarget.URL, PlayerTargetItem);
    Packages.bind(UI_BossList.URL, BossListPanel);
    Packages.bind(UI_BossTarget.URL, BossTargetItem);
    Packages.bind(UI_OfferTaskList.URL, AwardBossTaskList);
    Packages.bind(UI_UpGradeList.URL, UpGradeListView);
    Packages.bind(UI_Quit.URL, CommonExitBtnComp);
    Packages.bind(UI_CopyContainer.URL, CopyContainer);
    Packages.bind(UI_CopyPanel.URL, CopyPanel);
    Packages.bind(UI_ExpEffect.URL, ExpEffectTip);
  },
};
