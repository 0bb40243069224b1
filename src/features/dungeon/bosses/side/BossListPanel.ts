import { EnumPlayerAction } from '../../../../core/enums';
import { GConst } from '../../../../core/GConst';
import { GOperation } from '../../../../core/GOperation';
import { Panel } from '../../../../core/Panel';
import { UI_BossList } from '../../../../gen/Main';
import { ActMyseflManager } from '../../../../play/actions/ActMyseflManager';
import type { ItemClick } from '../../../../toolkit';
import { BattleBossModel } from '../BattleBossModel';
import { BattleBossService } from '../BattleBossService';
import type { BossRow } from '../records';
import type { BossTargetItem } from './BossTargetItem';

/** The branded bosses of the map: how many live, and when the others return. A click goes to one. */
export class BossListPanel extends Panel(UI_BossList) {
  private bossArr: readonly BossRow[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => (cell as BossTargetItem).setData(this.bossArr[i]);
    this.m_list.listen<ItemClick>('clickItem', this, ({ index }) => this.goTo(this.bossArr[index]));
  }

  override onShown(): void {
    const { scope } = this;
    const model = BattleBossModel.ins();
    BattleBossService.ins().reqCMD2128();
    this.bossArr = model.getYSBossInfo().filter(({ mapId }) => mapId.includes(GConst.curSceneId));
    scope.on(GOperation.BOSSFIGHT_BOSSNUM_UPDATE, this.showCounts);
    scope.on(GOperation.BOSSFIGHT_BOSSBORN_UPDATE, this.fill);
    scope.loop(1000, () => this.m_list.refresh());
    this.showCounts();
  }

  /** When the dead return is asked for once. */
  private showCounts(): void {
    const model = BattleBossModel.ins();
    for (const boss of this.bossArr)
      if (countOf(boss) === 0 && model.getBossKills(boss.creatureId).length === 0)
        BattleBossService.ins().reqCMD2131(boss.creatureId);
    this.fill();
  }

  private fill(): void {
    this.bossArr = [...this.bossArr].sort((a, b) => countOf(b) - countOf(a));
    this.m_list.numItems = this.bossArr.length;
  }

  private goTo({ creatureId }: BossRow): void {
    const map = GConst.curSceneId;
    const cell = BattleBossModel.ins().getYaoShuangPosById(map, creatureId);
    const { KILL_MONSTER_ENTRYID } = EnumPlayerAction;
    if (cell) ActMyseflManager.ins().executeAction(KILL_MONSTER_ENTRYID, map, cell.x, cell.y, creatureId);
  }
}

const countOf = (boss: BossRow): number => BattleBossModel.ins().countOn(GConst.curSceneId, boss);
