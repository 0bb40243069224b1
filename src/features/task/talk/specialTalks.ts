import { GConst } from '../../../core/GConst';
import type { BaseView } from '../../../core/windows/BaseView';
import { WindowManager } from '../../../core/windows/WindowManager';
import type { CreatureNpcRow } from '../../../figures/records';
import type { UI_talkPanel } from '../../../gen/TalkNpc';
import { TalkPage } from './TalkPage';

/** The methods of `NpcTalkPanel` that the functions below call. */
interface TalkWindow extends BaseView<UI_talkPanel> {
  turnTo(page: TalkPage, text: string): void;
  showHealer(row: CreatureNpcRow): void;
  showCrossBosses(): void;
  showJobTask(): void;
}

interface SpecialTalk {
  /**
   * Matters if the NPC's table row has a button. If true, the special page is shown instead of it. If false, the
   * window shows the row's text and button, and `show` isn't called.
   */
  replacesButton: boolean;
  show(panel: TalkWindow, row: CreatureNpcRow): void;
}

/** NPCs that need special pages in the talk window. The key is the NPC's id. Other features add their own. */
export const SPECIAL_TALKS: Partial<Record<number, SpecialTalk>> = {
  [GConst.MEDIC_NPCID]: { replacesButton: true, show: (panel, row) => panel.showHealer(row) },
  [GConst.MOWANG_NPCID]: { replacesButton: false, show: (panel) => panel.showCrossBosses() },
  [GConst.MOWANG_GONGCHENG_NPCID]: { replacesButton: false, show: (panel) => panel.showJobTask() },
  [GConst.NPCID_DIAOXIANG]: { replacesButton: false, show: showStatue },
};

function showStatue(panel: TalkWindow, { talk = '' }: CreatureNpcRow): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_DAILY_ACTIVITY);
  panel.turnTo(TalkPage.statue, talk);
}
