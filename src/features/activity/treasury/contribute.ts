import { askToLeave } from '../../../core/askToLeave';
import { ConfigData } from '../../../core/ConfigData';
import { CopyType, EnumPlayerAction } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { textLinks } from '../../../core/textLinks';
import { UI_TreasuryPrizePool } from '../../../gen/Main';
import { TreasuryEvent, TreasuryModel } from '../../../model/map/TreasuryModel';
import { sceneEntered } from '../../../play/sceneWindows';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { type Stage, stagePage } from '../../../ui/copies/StagePage';
import { SPECIAL_TALKS } from '../../task/talk/specialTalks';
import { TalkPage } from '../../task/talk/TalkPage';
import { TreasuryPage } from './TreasuryPage';
import { TreasuryPrizePool } from './TreasuryPrizePool';
import { TreasuryService } from './TreasuryService';

/** A change of map closes the panel of the last layer. The panel opens again after this time. */
const REOPEN_MS = 400;

/** Adds the treasury: maps in several layers, each with a guard whom the player must kill to go deeper. */
export function contribute(): void {
  registries.services.add('treasury', () => TreasuryService.ins());
  addTalk(GConst.TreasuryOutsideNPC);
  addTalk(GConst.TreasuryInsideNPC);
  addPanel();
  sceneEntered.add(reopenPanel);
}

/** Lets an NPC show the page on which the player enters, goes deeper or leaves. */
function addTalk(npc: number): void {
  SPECIAL_TALKS[npc] = {
    replacesButton: true,
    show(panel, { talk = '' }) {
      panel.turnTo(TalkPage.treasury, talk);
      new TreasuryPage(panel.view, () => panel.hide()).show(npc);
    },
  };
}

/** Adds the panel beside the map, and the exit button. */
function addPanel(): void {
  let prizePool: TreasuryPrizePool | undefined;
  copyKinds.add(CopyType.Treasury, {
    fights: true,
    page: () => stagePage(readStage, TreasuryEvent.TreasuryLayerUpdated),
    wayOut() {
      prizePool ??= makePart(UI_TreasuryPrizePool, TreasuryPrizePool);
      return { more: prizePool, quit: leave };
    },
  });
}

function reopenPanel(): void {
  const service = TreasuryService.ins();
  TimerManager.once(REOPEN_MS, service, service.showCopy);
}

/** Leaves the treasury. Asks the player first if there are layers left, because he must pay to return. */
function leave(): void {
  const { curPassedLayer, layers } = TreasuryModel.ins();
  const leaveNow = () => TreasuryService.ins().leave();
  if (curPassedLayer < layers) askToLeave('离开后需重新付费才能进入，确定离开宝藏吗？', leaveNow);
  else leaveNow();
}

function readStage(): Stage {
  const { row, endTime } = TreasuryModel.ins();
  return {
    name: row?.mapName ?? '',
    text: goalText(),
    follow: canGoDown() ? walkToGuide : undefined,
    endsAt: endTime,
    rewards: row?.reward,
  };
}

/** What the player can do on the present layer, as a text for him. */
function goalText(): string {
  const { curLayer, curPassedLayer } = TreasuryModel.ins();
  if (curPassedLayer < curLayer) return '击败守护者，方可继续深入';
  if (!canGoDown()) return '宝藏已尽，可以离开了';
  const guide = ConfigData.ins().CreatureNpc[GConst.TreasuryInsideNPC]?.name ?? '';
  return `守护者已倒下，与<u>${guide}</u>交谈，可继续深入`;
}

/** Whether the guard of the present layer is dead, and a deeper layer is left. */
function canGoDown(): boolean {
  const { curLayer, curPassedLayer, layers } = TreasuryModel.ins();
  return curPassedLayer >= curLayer && curLayer < layers;
}

/** Lets the player walk to the NPC who leads to the next layer, and talk to him. */
function walkToGuide(): void {
  textLinks.follow([EnumPlayerAction.TEXTLINK_TRACE_NPC, 0, 0, 0, GConst.TreasuryInsideNPC].join());
}
