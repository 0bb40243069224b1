import { Direction } from '../../../../core/kinds';
import type { DisplayNode } from '../../../../engine';
import type { UI_FightView } from '../../../../gen/BossFight';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { TaskTraceModel } from '../../../../model/task/TaskTraceModel';
import { TaskGuideManager } from '../../../task/guide/TaskGuideManager';
import { BattleBossModel } from '../BattleBossModel';

/** Where the world boss of the main task stands in the window: its tab, and its place in the list. */
export function placeOfTaskBoss(): readonly [tab: number, row: number] | undefined {
  const { taskId } = TaskTraceModel.ins();
  if (!WorldBossModel.ins().getWorldBossData(taskId)) return undefined;
  // The link of the task names the window, its tab, and the place counted from 1.
  const { links = '' } = TaskTraceModel.ins().getTaskVoById(taskId) ?? {};
  const [, , tab = 0, place = 1] = links.split(',').map(Number);
  return [tab, Math.max(place - 1, 0)];
}

let shown: DisplayNode | null = null;

/** Points at what leads to the boss next: its tab, its row, and the button that goes there. */
export function pointToTaskBoss(view: UI_FightView): void {
  hideArrow();
  const place = placeOfTaskBoss();
  if (!place) return;
  const [tab, row] = place;
  const { m_btn1, m_btn2, m_btn3, m_btn4 } = view.m_chooseTab;
  const { m_wBossGo } = view.m_mapPanel.m_world;
  const isOnTab = BattleBossModel.ins().tab === tab;
  if (!isOnTab) shown = [m_btn1, m_btn2, m_btn3, m_btn4][tab] ?? null;
  else if (WorldBossModel.ins().worldBossIndex !== row) shown = view.m_choooseTab2.m_list3.getItem(row);
  else shown = m_wBossGo;
  let side = Direction.right;
  // Above the button the arrow would cover what the page says about rewards.
  if (shown === m_wBossGo) side = Direction.left;
  else if (isOnTab) side = Direction.top;
  TaskGuideManager.ins().showGuide(shown, side);
}

export function hideArrow(): void {
  if (shown) TaskGuideManager.ins().stopGuide(shown);
  shown = null;
}
