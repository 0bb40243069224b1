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

/** The first such row of a list beside the tasks, or the list while it is empty; nothing while it is hidden. */
function rowIn<Row extends UiObject>(
  panel: (UiObject & { m_list: List }) | null,
  test: (row: Row, index: number) => boolean,
): DisplayNode | undefined {
  if (!panel?.visible) return undefined;
  const { m_list: list } = panel;
  const rows = Array.from({ length: list.numItems }, (_, i) => list.getItem(i) as Row);
  return rows.length > 0 ? rows.find(test) : list;
}

/** The panels of the main window, and what guides point at in them, by the names that their steps call. */
export abstract class MainViewParts extends BaseView<UI_MainView> {
  get fight(): FightPanel {
    return this.view.m_fight as FightPanel;
  }

  get task(): TaskQuickPanel {
    return this.view.m_task as TaskQuickPanel;
  }

  get menu(): HpAndPanel {
    return this.view.m_menu as HpAndPanel;
  }

  // What guides point at

  getbagIcon(): DisplayNode {
    return this.fight.m_bagBtn;
  }

  getTastList(): DisplayNode | undefined {
    return this.task.findMainRow();
  }

  getTast17item(): DisplayNode | undefined {
    return this.task.findRow(({ task_type }) => task_type === TaskTraceModel.ins().jobType);
  }

  getBattetBossBtn(): DisplayNode {
    return this.view.m_top.m_BattetBoss;
  }

  getTaskBtn(): DisplayNode | undefined {
    const { m_changeBtn } = this.task;
    return m_changeBtn.visible ? m_changeBtn : undefined;
  }

  getHuichengBtn(): DisplayNode {
    const { m_popList } = this.menu;
    return m_popList.getItem(0) ?? m_popList;
  }

  getheroCopyPro(): DisplayNode {
    return this.view.m_heroCopyPro;
  }

  gethuanshenIcon(): DisplayNode | undefined {
    this.fight.m_c2.selectedIndex = 1;
    return this.fight.getMenuBtn(GConst.WINDOW_HUANGSHENG);
  }

  getxuanshangIcon(): DisplayNode | undefined {
    const isAlive = (row: UI_OfferTask) => row.m_c1.selectedIndex === 0;
    return rowIn(this.task.part('awardBossList') as UI_OfferTaskList | null, isAlive);
  }

  getTastAttList(): DisplayNode | undefined {
    const owner = WorldBossModel.ins().worldBossBelongName || MainTaskManager.ins().OwnerName;
    return rowIn(this.attackList, (row: UI_PlayerTarget) => row.title === owner);
  }

  getTastAtt3(): DisplayNode | undefined {
    const { attackList } = this;
    return (
      rowIn(attackList, (_row, index) => index === 2) ?? (attackList?.visible ? attackList.m_list : undefined)
    );
  }

  getTaskBossAtt(): DisplayNode | undefined {
    return rowIn(this.task.part('bossView') as UI_BossList | null, () => true);
  }

  private get attackList(): UI_AttackList | null {
    return this.task.part('attView') as UI_AttackList | null;
  }
}
