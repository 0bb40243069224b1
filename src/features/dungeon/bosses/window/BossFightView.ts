import { ConfigData } from '../../../../core/ConfigData';
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { operationEvents } from '../../../../core/events/operationEvents';
import { GConst } from '../../../../core/GConst';
import { Panel } from '../../../../core/windows/Panel';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { UI_View1 } from '../../../../gen/BossFight';
import type { BossFightMapRow, BossRow } from '../../../../model/boss/records';
import { itemOf } from '../../../../model/item/SItem';
import { journey } from '../../../../model/map/journey';
import type { List } from '../../../../toolkit';
import type { ItemGrid } from '../../../../ui/cells/ItemGrid';
import { followLevel } from '../../../../ui/followLevel';
import { SceneService } from '../../../../world/SceneService';
import { BattleBossModel, BossTab } from '../BattleBossModel';
import { BattleBossService } from '../BattleBossService';
import { mustGoToBrandedBoss } from '../brandedHunt';
import { huntBoss } from '../huntBoss';
import type { RaleEntryItem } from './RaleEntryItem';

/** Where the player arrives on the map of his first branded boss. */
const FIRST_HUNT = { x: 43, y: 173 };

/** The page for elite and branded bosses: the possible drops of the selected boss, and the maps on which it appears. */
export class BossFightView extends Panel(UI_View1) {
  /** Id of the boss for which the window was opened. 0 for none, or when the player has selected another one. */
  asked = 0;
  /** The maps on which the selected boss appears. */
  private maps: readonly BossFightMapRow[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    for (const list of [this.m_list1, this.m_list3]) list.itemRenderer = (i, cell) => this.showDrop(i, cell);
    for (const list of [this.m_list2, this.m_list4]) list.itemRenderer = (i, cell) => this.showMap(i, cell);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(BattleBossEvent.CHANGE_JYSECOND_TAB, this.updateJYPanel);
    scope.on(BattleBossEvent.CHANGE_YSSECOND_TAB, this.updateYSPanel);
    scope.on(BattleBossEvent.CHANGE_YSTHIRD_TAB, this.onBrandedSelected);
    scope.on(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE, this.showMaps);
    followLevel(scope, this.showMaps);
    // Other players kill bosses, too, and the server doesn't send the new numbers by itself.
    BattleBossService.ins().askForCounts();
  }

  /** Shows a group of elite bosses. */
  updateJYPanel(group: number): void {
    BattleBossModel.ins().JselectIndex = group;
    this.m_JyBossname.text = this.boss?.title ?? '';
    this.showLists(this.m_list1);
  }

  /** Shows a boss of a group of branded bosses. */
  updateYSPanel(group: number, child: number): void {
    BattleBossModel.ins().selectIndex = group;
    this.updateYsPanel(child);
  }

  /** Shows another boss of the selected group of branded bosses. */
  updateYsPanel(child: number): void {
    BattleBossModel.ins().selectChildIndex = child;
    this.m_ysBossName.text = this.boss?.name ?? '';
    this.showLists(this.m_list3);
  }

  private onBrandedSelected(child: number): void {
    this.asked = 0;
    this.updateYsPanel(child);
  }

  /** Shows the maps of the selected boss, with the numbers of living bosses. */
  private showMaps(): void {
    const { boss } = this;
    this.maps = boss ? BattleBossModel.ins().getMapsOf(boss) : [];
    const list = this.isElite ? this.m_list2 : this.m_list4;
    list.numItems = this.maps.length;
  }

  private get isElite(): boolean {
    return BattleBossModel.ins().tab === BossTab.elite;
  }

  /** The selected boss. */
  private get boss(): BossRow | undefined {
    const model = BattleBossModel.ins();
    return this.isElite ? model.eliteBoss : model.brandedBoss;
  }

  /** Shows the drops and the maps of the selected boss. Each kind of boss has its own list of drops. */
  private showLists(drops: List): void {
    drops.numItems = this.boss?.item.length ?? 0;
    drops.scrollToTop();
    this.showMaps();
  }

  private showDrop(index: number, cell: ItemGrid): void {
    const [item, count] = this.boss?.item[index] ?? [0, 0];
    cell.setUpIcon(false);
    cell.setData(item ? itemOf(item, count) : null);
  }

  private showMap(index: number, cell: RaleEntryItem): void {
    const { boss } = this;
    const map = this.maps[index];
    if (!boss || !map) return;
    const model = BattleBossModel.ins();
    const count = this.isElite ? model.bossAllNum.get(map.mapId) : model.countOn(map.mapId, boss);
    cell.setData(map, count ?? 0, boss.creatureId);
    cell.m_GoNpc.unlistenAll('click');
    cell.m_GoNpc.onClick(cell, () => journey.leave(() => this.setOff(boss, map)));
  }

  private setOff(boss: BossRow, map: BossFightMapRow): void {
    // The journey must begin before the window closes, because the window then forgets the selected boss.
    if (mustGoToBrandedBoss())
      SceneService.ins().reqInfoTran(GConst.PERSON_YAOSHUANG_BOSS, FIRST_HUNT.x, FIRST_HUNT.y);
    else this.hunt(boss, map);
    const windows = WindowManager.ins();
    for (const window of [GConst.WINDOW_MODULE_BOSSFIGHT, GConst.WINDOW_OFFER_REWARD]) {
      if (windows.isShow(window)) windows.closeWindow(window);
    }
  }

  /**
   * Sends the player to a boss. If the window was opened for another boss of the selected group, that one is chosen.
   */
  private hunt(boss: BossRow, { mapId }: BossFightMapRow): void {
    const asked = ConfigData.ins().Boss[this.asked];
    const isInGroup = asked?.tab === boss.tab && asked.subTab === boss.subTab && asked.mapId.includes(mapId);
    huntBoss(isInGroup ? asked : boss, mapId);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_View1.URL]: BossFightView;
  }
}
