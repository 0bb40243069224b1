import { EnumPlayerAction } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Panel } from '../../../core/windows/Panel';
import { UI_LootTaskPage } from '../../../gen/Main';
import type { Cell } from '../../../grid/AStar';
import { PKLootModel, type PKLootTaskVo } from '../../../model/map/PKLootModel';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { BaseSceneManager } from '../../../world/BaseSceneManager';

/** Type of the tasks to collect boxes. The other tasks are to kill monsters. */
const BOXES = 3;

/** The panel beside the loot map with the tasks that are left today. A click leads the player to the nearest target. */
export class LootTaskPage extends Panel(UI_LootTaskPage) {
  private readonly model = PKLootModel.ins();

  override onShown(): void {
    this.scope.on(GameEvent.COLLECTION_BOX_UPDATE, this.fill);
    this.fill();
  }

  private fill(): void {
    const tasks = this.model.actTaskList;
    this.m_c1.selectedIndex = tasks.length > 0 ? 0 : 1;
    this.m_list.itemRenderer = (i, item) => {
      item.title = tasks[i].title;
      item.m_text.text = tasks[i].text;
      item.setClick(this, () => this.goTo(tasks[i]));
    };
    this.m_list.numItems = tasks.length;
  }

  /** Leads the player to the nearest box or monster, or to the place where one will appear. */
  private goTo({ type }: PKLootTaskVo): void {
    OnHookManager.ins().stop();
    const ownCell = BaseSceneManager.myPlayer.logicPos;
    const target = this.model.getNearbyByType(type, ownCell);
    if (!target) {
      const place = this.model.getNearbyByType1(type, ownCell);
      if (place) execute(EnumPlayerAction.TEXTLINK_TRACE_SCENE, place);
    } else if (type === BOXES) {
      execute(EnumPlayerAction.TEXTLINK_TRACE_COLLECT, target, target.uid);
    } else {
      execute(EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT, target, target.entry);
    }
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_LootTaskPage.URL]: LootTaskPage;
  }
}

function execute(action: EnumPlayerAction, { x, y }: Cell, target?: number): void {
  ActMyseflManager.ins().executeAction(action, GConst.curSceneId, x, y, target);
}
