import { GConst } from '../../../core/GConst';
import type { BaseView } from '../../../core/windows/BaseView';
import { WindowManager } from '../../../core/windows/WindowManager';
import type { CreatureNpcRow } from '../../../figures/records';
import type { UI_talkPanel } from '../../../gen/TalkNpc';
import { Page } from './Page';

/** What the panel can show besides what the tables say. */
interface TalkPages extends BaseView<UI_talkPanel> {
  turnTo(page: Page, text: string): void;
  showHealer(row: CreatureNpcRow): void;
  showCrossBosses(): void;
  showJobTask(): void;
}

interface SpecialTalk {
  /** Comes before the button that his table gives him. */
  isFirst: boolean;
  show(panel: TalkPages, row: CreatureNpcRow): void;
}

/** Those whose talk is about something of their own. Features add those who speak for them. */
export const SPECIAL_TALKS: Partial<Record<number, SpecialTalk>> = {
  [GConst.MEDIC_NPCID]: { isFirst: true, show: (panel, row) => panel.showHealer(row) },
  [GConst.MOWANG_NPCID]: { isFirst: false, show: (panel) => panel.showCrossBosses() },
  [GConst.MOWANG_GONGCHENG_NPCID]: { isFirst: false, show: (panel) => panel.showJobTask() },
  [GConst.NPCID_DIAOXIANG]: {
    isFirst: false,
    show(panel, { talk = '' }) {
      WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_DAILY_ACTIVITY);
      panel.turnTo(Page.statue, talk);
    },
  },
};
