import { EnumPlayerAction } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Panel } from '../../../core/windows/Panel';
import { type UI_LootTaskItem, UI_LootTaskPage } from '../../../gen/Main';
import { PKLootModel, type PKLootTaskVo } from '../../../model/map/PKLootModel';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { BaseSceneManager } from '../../../world/BaseSceneManager';

const BOXES = 3;
const { TEXTLINK_TRACE_SCENE, TEXTLINK_TRACE_AUTOFIGHT, TEXTLINK_TRACE_COLLECT } = EnumPlayerAction;

/** Beside the loot map: what is still to be done there today; a click leads to the nearest. */
export class LootTaskPage extends Panel(UI_LootTaskPage) {
  private readonly model = PKLootModel.ins();

  override onShown(): void {
    this.scope.on(GameEvent.COLLECTION_BOX_UPDATE, this.fill);
    this.fill();
  }

  private fill(): void {
    const tasks = this.model.actTaskList;
    this.m_c1.selectedIndex = tasks.length > 0 ? 0 : 1;
    this.m_list.itemRenderer = (i, node) => {
      const item = node as UI_LootTaskItem;
      item.title = tasks[i].title;
      item.m_text.text = tasks[i].text;
      item.setClick(this, () => this.goTo(tasks[i]));
    };
    this.m_list.numItems = tasks.length;
  }

  private goTo({ type }: PKLootTaskVo): void {
    OnHookManager.ins().stop();
    const own = BaseSceneManager.myPlayer.logicPos;
    const box = this.model.getNearbyByType(type, own);
    const place = box ?? this.model.getNearbyByType1(type, own);
    if (!place) return;
    const action = !box
      ? TEXTLINK_TRACE_SCENE
      : type === BOXES
        ? TEXTLINK_TRACE_COLLECT
        : TEXTLINK_TRACE_AUTOFIGHT;
    const target = type === BOXES ? box?.uid : box?.entry;
    ActMyseflManager.ins().executeAction(action, GConst.curSceneId, place.x, place.y, target);
  }
}
