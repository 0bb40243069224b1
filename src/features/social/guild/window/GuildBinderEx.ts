import {
  UI_AllMember,
  UI_FactionApplyList,
  UI_FactionComposeView,
  UI_FactionInfoPanel,
  UI_MemberWinView,
} from '../../../../gen/Guild';
import { Packages } from '../../../../toolkit';
import { FactionApplyList } from './FactionApplyList';
import { FactionComposeView } from './FactionComposeView';
import { FactionInfoPanel } from './FactionInfoPanel';
import { FactionMemberList } from './FactionMemberList';
import { FactionMemberWin } from './FactionMemberWin';

/** Connects the components of the guild window with their classes. */
export const GuildBinderEx = {
  bindAll(): void {
    Packages.bind(UI_FactionApplyList.URL, FactionApplyList);
    Packages.bind(UI_FactionComposeView.URL, FactionComposeView);
    Packages.bind(UI_FactionInfoPanel.URL, FactionInfoPanel);
    Packages.bind(UI_AllMember.URL, FactionMemberList);
    Packages.bind(UI_MemberWinView.URL, FactionMemberWin);
  },
};
