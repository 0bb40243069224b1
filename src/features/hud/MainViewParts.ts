import { GConst } from '../../core/GConst';
import { BaseView } from '../../core/windows/BaseView';
import type { DisplayNode } from '../../engine';
import type {
  UI_AttackList,
  UI_BossList,
  UI_MainView,
  UI_OfferTask,
  UI_OfferTaskList,
  UI_PlayerTarget,
} from '../../gen/Main';
import { WorldBossModel } from '../../model/boss/WorldBossModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import type { List, UiObject } from '../../toolkit';
import { MainTaskManager } from '../task/MainTaskManager';
import type { TaskQuickPanel } from '../task/panel/TaskQuickPanel';
import type { FightPanel } from './FightPanel';
import type { HpAndPanel } from './HpAndPanel';

/**
 * The first row of a list for which `test` returns true. If the list is empty, returns the list itself. If it is
 * hidden, returns undefined.
 */
function findRow<Row extends UiObject>(
  panel: (UiObject & { m_list: List }) | null,
  test: (row: Row, index: number) => boolean,
): DisplayNode | undefined {
  if (!panel?.visible) return undefined;
  const list = panel.m_list;
  const rows = Array.from({ length: list.numItems }, (_, i) => list.getItem(i) as Row);
  return rows.length > 0 ? rows.find(test) : list;
}

/**
 * Gives access to the parts of the main window. Guides use it to find the buttons and rows at which their arrows
 * point: the table of guides contains the names of these methods.
 */
export abstract class MainViewParts extends BaseView<UI_MainView> {
  get fight(): FightPanel {
    return this.view.m_fight;
  }

  get task(): TaskQuickPanel {
    return this.view.m_task;
  }

  get menu(): HpAndPanel {
    return this.view.m_menu;
  }

  // The arrows of guides point at the objects that the next methods return.

  getbagIcon(): DisplayNode {
    return this.fight.m_bagBtn;
  }

  /** The row of the main task. */
  getTastList(): DisplayNode | undefined {
    return this.task.findMainRow();
  }

  /** The row of the task for a second job. */
  getTast17item(): DisplayNode | undefined {
    return this.task.findRow(({ task_type }) => task_type === TaskTraceModel.ins().jobType);
  }

  /** The button that opens the hall of bosses, a window that lists all bosses. */
  getBattetBossBtn(): DisplayNode {
    return this.view.m_top.m_BattetBoss;
  }

  /** The button that switches between the tasks and the special list of this map. */
  getTaskBtn(): DisplayNode | undefined {
    const { m_changeBtn } = this.task;
    return m_changeBtn.visible ? m_changeBtn : undefined;
  }

  /** The button with the scroll that takes the player back to the city. */
  getHuichengBtn(): DisplayNode {
    const { m_popList } = this.menu;
    return m_popList.getItem(0) ?? m_popList;
  }

  getheroCopyPro(): DisplayNode {
    return this.view.m_heroCopyPro;
  }

  /** Opens the function menu, and returns its icon for companions. */
  gethuanshenIcon(): DisplayNode | undefined {
    this.fight.m_c2.selectedIndex = 1;
    return this.fight.getMenuBtn(GConst.WINDOW_HUANGSHENG);
  }

  /** In the list of a bounty's bosses, the first boss that is still alive. */
  getxuanshangIcon(): DisplayNode | undefined {
    const isAlive = (row: UI_OfferTask) => row.m_c1.selectedIndex === 0;
    return findRow(this.task.part('awardBossList') as UI_OfferTaskList | null, isAlive);
  }

  /** The row of the player who gets the drops of the world boss, in the list of targets. */
  getTastAttList(): DisplayNode | undefined {
    const owner = WorldBossModel.ins().worldBossBelongName || MainTaskManager.ins().OwnerName;
    return findRow(this.attackList, (row: UI_PlayerTarget) => row.title === owner);
  }

  /** The third row in the list of targets. If the list is shorter, returns the list itself. */
  getTastAtt3(): DisplayNode | undefined {
    const { attackList } = this;
    const thirdRow = findRow(attackList, (_row, index) => index === 2);
    if (thirdRow) return thirdRow;
    return attackList?.visible ? attackList.m_list : undefined;
  }

  /** The first row in the list of this map's bosses. */
  getTaskBossAtt(): DisplayNode | undefined {
    return findRow(this.task.part('bossView') as UI_BossList | null, () => true);
  }

  private get attackList(): UI_AttackList | null {
    return this.task.part('attView') as UI_AttackList | null;
  }
}
