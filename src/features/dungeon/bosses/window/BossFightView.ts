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
import { SceneService } from '../../../../world/SceneService';
import { BattleBossModel, BossTab } from '../BattleBossModel';
import { BattleBossService } from '../BattleBossService';
import { mustGoToBrandedBoss } from '../brandedHunt';
import { huntBoss } from '../huntBoss';
import type { RaleEntryItem } from './RaleEntryItem';

/** Where the first hunt for a branded boss begins, on a map of its own. */
const FIRST_HUNT = { x: 43, y: 173 };

/** What the chosen boss may leave, where it lives, and the way there. */
export class BossFightView extends Panel(UI_View1) {
  /** The boss that the window was opened for, until the player chooses another. */
  asked = 0;
  /** Where the chosen boss lives. */
  private maps: readonly BossFightMapRow[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    for (const list of [this.m_list1, this.m_list3])
      list.itemRenderer = (i, cell) => {
        const [item, count] = this.boss?.item[i] ?? [0, 0];
        (cell as ItemGrid).setUpIcon(false);
        (cell as ItemGrid).setData(item ? itemOf(item, count) : null);
      };
    for (const list of [this.m_list2, this.m_list4])
      list.itemRenderer = (i, cell) => this.showMap(i, cell as RaleEntryItem);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(BattleBossEvent.CHANGE_JYSECOND_TAB, this.updateJYPanel);
    scope.on(BattleBossEvent.CHANGE_YSSECOND_TAB, this.updateYSPanel);
    scope.on(BattleBossEvent.CHANGE_YSTHIRD_TAB, (child) => {
      this.asked = 0;
      this.updateYsPanel(child);
    });
    scope.on(operationEvents.BOSSFIGHT_BOSSNUM_UPDATE, this.showMaps);
    // Others kill bosses too.
    BattleBossService.ins().askForCounts();
  }

  updateJYPanel(group: number): void {
    BattleBossModel.ins().JselectIndex = group;
    this.m_JyBossname.text = this.boss?.title ?? '';
    this.showLists(this.m_list1);
  }

  updateYSPanel(group: number, child: number): void {
    BattleBossModel.ins().selectIndex = group;
    this.updateYsPanel(child);
  }

  updateYsPanel(child: number): void {
    BattleBossModel.ins().selectChildIndex = child;
    this.m_ysBossName.text = this.boss?.name ?? '';
    this.showLists(this.m_list3);
  }

  /** How many live where may have changed. */
  private showMaps(): void {
    const { boss } = this;
    this.maps = boss ? BattleBossModel.ins().getMapsOf(boss) : [];
    const list = this.isElite ? this.m_list2 : this.m_list4;
    list.numItems = this.maps.length;
  }

  private get isElite(): boolean {
    return BattleBossModel.ins().tab === BossTab.elite;
  }

  private get boss(): BossRow | undefined {
    const model = BattleBossModel.ins();
    return this.isElite ? model.eliteBoss : model.brandedBoss;
  }

  private showLists(rewards: List): void {
    rewards.numItems = this.boss?.item.length ?? 0;
    rewards.scrollToTop();
    this.showMaps();
  }

  private showMap(index: number, cell: RaleEntryItem): void {
    const { boss } = this;
    const map = this.maps[index];
    if (!boss || !map) return;
    const model = BattleBossModel.ins();
    const count = this.isElite ? model.bossAllNum.get(map.mapId) : model.countOn(map.mapId, boss);
    cell.setData(map, count ?? 0, boss.creatureId);
    cell.m_GoNpc.unlistenAll('click');
    cell.m_GoNpc.onClick(cell, () => this.setOff(boss, map));
  }

  private setOff(boss: BossRow, map: BossFightMapRow): void {
    journey.leave(() => this.go(boss, map));
  }

  private go(boss: BossRow, map: BossFightMapRow): void {
    // Closing the window forgets which boss was chosen.
    if (mustGoToBrandedBoss())
      SceneService.ins().reqInfoTran(GConst.PERSON_YAOSHUANG_BOSS, FIRST_HUNT.x, FIRST_HUNT.y);
    else this.hunt(boss, map);
    const windows = WindowManager.ins();
    for (const window of [GConst.WINDOW_MODULE_BOSSFIGHT, GConst.WINDOW_OFFER_REWARD])
      if (windows.isShow(window)) windows.closeWindow(window);
  }

  /** Of a group that boss is hunted which the player came for. */
  private hunt(boss: BossRow, { mapId }: BossFightMapRow): void {
    const asked = ConfigData.ins().Boss[this.asked];
    const isOfGroup = asked?.tab === boss.tab && asked.subTab === boss.subTab && asked.mapId.includes(mapId);
    huntBoss(isOfGroup ? asked : boss, mapId);
  }
}
