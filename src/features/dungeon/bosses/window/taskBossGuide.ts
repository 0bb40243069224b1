import { Direction } from '../../../../core/kinds';
import type { DisplayNode } from '../../../../engine';
import type { UI_FightView } from '../../../../gen/BossFight';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { TaskTraceModel } from '../../../../model/task/TaskTraceModel';
import { TaskGuideManager } from '../../../task/guide/TaskGuideManager';
import { BattleBossModel } from '../BattleBossModel';

/** Finds the world boss for which the main task asks. Returns its tab, and its index in the list. */
export function findTaskBoss(): readonly [tab: number, row: number] | undefined {
  const { taskId } = TaskTraceModel.ins();
  if (!WorldBossModel.ins().getWorldBossData(taskId)) return undefined;
  // The link of the task is "operate,window,tab,place". Places are counted from 1.
  const links = TaskTraceModel.ins().getTaskVoById(taskId)?.links ?? '';
  const [, , tab = 0, place = 1] = links.split(',').map(Number);
  return [tab, Math.max(place - 1, 0)];
}

/** The object at which the arrow points; null for no arrow. */
let pointedAt: DisplayNode | null = null;

/**
 * Points at what the player has to click next: the tab of the task's boss, then the boss, then the button that goes
 * there.
 */
export function pointToTaskBoss(view: UI_FightView): void {
  hideArrow();
  const place = findTaskBoss();
  if (!place) return;
  const [tab, row] = place;
  const { m_btn1, m_btn2, m_btn3, m_btn4 } = view.m_chooseTab;
  const { m_wBossGo } = view.m_mapPanel.m_world;
  let side: Direction;
  if (BattleBossModel.ins().tab !== tab) {
    pointedAt = [m_btn1, m_btn2, m_btn3, m_btn4][tab] ?? null;
    side = Direction.right;
  } else if (WorldBossModel.ins().worldBossIndex !== row) {
    pointedAt = view.m_choooseTab2.m_list3.getItem(row);
    side = Direction.top;
  } else {
    pointedAt = m_wBossGo;
    // Above the button, the arrow would cover the text about the rewards.
    side = Direction.left;
  }
  TaskGuideManager.ins().showGuide(pointedAt, side);
}

/** Removes the arrow. */
export function hideArrow(): void {
  if (pointedAt) TaskGuideManager.ins().stopGuide(pointedAt);
  pointedAt = null;
}
