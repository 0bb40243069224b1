import { ColorConst } from '../../../core/ColorConst';
import { ItemConst } from '../../../core/constants/ItemConst';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { textLinks } from '../../../core/textLinks';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_ZhuanNode } from '../../../gen/ZhuanSheng';
import { itemOf } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { TurnModel } from '../../../model/role/TurnModel';
import type { TurnVo } from '../../../model/role/turnTasks';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { TipManager } from '../../../ui/tips/TipManager';
import { StarTrack } from './StarTrack';

/** Pages of the button. */
const State = {
  /** The button leads the player to the task. */
  go: 0,
  /** The reward is claimed. */
  taken: 1,
  /** The reward can be claimed. */
  due: 2,
} as const;
/** Effect on the button when the reward can be claimed. */
const DUE_LIGHT = 4;

/** A task of a reincarnation level. Its button leads to the task, and later claims the reward. */
export class ZhuanTaskNode extends UI_ZhuanNode {
  private light!: UiEffect;

  protected override onConstruct(): void {
    this.light = new UiEffect(this.m_mode);
  }

  /**
   * Shows a task. `dingTurnLv` is the player's next reincarnation level, `currClickTurnLv` the level that the window
   * shows. `isMaxTurn` is true when the player has the highest level.
   */
  setData(task: TurnVo, dingTurnLv: number, currClickTurnLv: number, isMaxTurn: boolean): void {
    const turn = TurnModel.ins();
    const row = turn.getTurnTaskCfg(task.index);
    const isPassed = currClickTurnLv < dingTurnLv || isMaxTurn;
    const data = turn.getTurnTaskData(task, isPassed);
    if (!row || !data) return;
    this.m_titleTxt.text = data.desc;
    this.m_titleTxt.color = data.isFinsh ? ColorConst.UI_GREEN : ColorConst.UI_RED;
    this.m_rewardItem.setData(itemOf(ItemConst.DIAMOND));
    this.m_rewardTxt.text = `${row.award}`;
    const isTaken = isPassed || turn.turnReward.includes(task.index);
    // The player can do tasks of later levels already. He can claim their rewards only when it is their level's turn.
    const isFar = !isPassed && currClickTurnLv > dingTurnLv;
    let state: number = data.isFinsh ? State.due : State.go;
    if (isTaken) state = State.taken;
    this.showState(state, !isFar);
    this.m_getBtn.grayed = isFar;
    this.m_getBtn.setClick(this, () => {
      if (isFar) notices.tip(`请先完成${turn.numeral(dingTurnLv)}转`);
      else this.claim(task.index);
    });
    this.m_goBtn.setClick(this, () => this.go(task, row.close === 1));
  }

  /** `isLit` is false if the button has no effect although the reward is due. */
  private showState(state: number, isLit = true): void {
    this.m_c1.selectedIndex = state;
    if (state === State.due && isLit) this.light.loop(DUE_LIGHT);
    else this.light.clear();
  }

  /** Claims the reward of a task, unless the answer to another claim is still missing. */
  private claim(index: number): void {
    if (TurnModel.ins().isSendReward || !MyDetailService.ins().getTurnReward(index)) return;
    const { m_getBtn } = this;
    StarTrack.TURN_EFFECT_START_POS = m_getBtn.toStage(m_getBtn.width / 2, m_getBtn.height / 2);
    this.showState(State.taken);
  }

  /** Leads the player to a task, or shows where he gets the item that the task needs. */
  private go({ link, itemId }: TurnVo, closes: boolean): void {
    if (itemId > 0) TipManager.ins().showObtainAlert(itemId, true);
    else if (link) textLinks.follow(link);
    if (closes) WindowManager.ins().closeWindow(GConst.WINDOW_ZHUANSHENG);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ZhuanNode.URL]: ZhuanTaskNode;
  }
}
