/*
 * Connects the URLs of five generated guild components with the classes that extend them.
 * `FactionView` calls it in its constructor, right after `GuildBinder.bindAll`, and before
 * `InitUI` uses the pages.
 */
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

/** Tells the interface library which classes to create for the parts of the guild window. */
export const GuildBinderEx = {
  // Each URL must be paired with the class that extends the same generated component.
  bindAll(): void {
    Packages.bind(UI_FactionApplyList.URL, FactionApplyList);
    Packages.bind(UI_FactionComposeView.URL, FactionComposeView);
    Packages.bind(UI_FactionInfoPanel.URL, FactionInfoPanel);
    Packages.bind(UI_AllMember.URL, FactionMemberList);
    Packages.bind(UI_MemberWinView.URL, FactionMemberWin);
  },
};
