import { EnumPlayerAction } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Panel } from '../../../core/windows/Panel';
import { UI_LootTaskPage } from '../../../gen/Main';
import { PKLootModel, type PKLootTaskVo } from '../../../model/map/PKLootModel';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { goToLoot } from '../../../play/goToLoot';
import { BaseSceneManager } from '../../../world/BaseSceneManager';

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
    if (goToLoot(type)) return;
    const place = this.model.getNearbyByType1(type, BaseSceneManager.myPlayer.logicPos);
    if (!place) return;
    const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;
    ActMyseflManager.ins().executeAction(TEXTLINK_TRACE_SCENE, GConst.curSceneId, place.x, place.y);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_LootTaskPage.URL]: LootTaskPage;
  }
}
