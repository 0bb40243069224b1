import { BaseClass } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { serverNow } from '../../../core/serverDate';
import type { Cell } from '../../../grid/AStar';
import { ZelMapUtil } from '../../../grid/ZelMapUtil';
import {
  type BossFightMapRow,
  type BossKill,
  type BossLootPage,
  type BossMapNumData,
  type BossRow,
  type BrandedBoss,
  bossMaps,
  bossRows,
  spawnRows,
} from '../../../model/boss/records';
import { canTransMap, canTransMap2 } from '../../../model/map/entryRules';
import { BaseSceneManager } from '../../../world/BaseSceneManager';

/** Indexes of the tabs in the window of bosses. */
export const BossTab = { elite: 0, branded: 1, personal: 2, world: 3 } as const;
/** Value of `tab` in the table for elite bosses. */
const ELITE = 1;
/** Value of `tab` in the table for branded bosses. */
const BRANDED = 2;
/** A branded boss that is at most this many cells away isn't the player's next goal, because he has just been there. */
const NEAR_CELLS = 8;

const groupBy = <Row>(rows: readonly Row[], key: (row: Row) => number): Map<number, Row[]> => {
  const groups = new Map<number, Row[]>();
  for (const row of rows) groups.set(key(row), [...(groups.get(key(row)) ?? []), row]);
  return groups;
};

/** A key for a boss and all creatures that count as this boss. */
const keyOf = ({ tab, subTab, subTab2 }: BossRow) => `${tab}_${subTab}_${subTab2}`;

/** The bosses on open maps: where they are, how many are alive, and which of them the player has selected. */
export class BattleBossModel extends BaseClass {
  /** The elite bosses of each group. Groups are counted from 1. */
  readonly normalBoss = groupBy(
    bossRows().filter(({ tab }) => tab === ELITE),
    ({ subTab }) => subTab,
  );
  /** The groups of branded bosses. Groups and bosses are in the order of the window. */
  readonly ysBoss = [
    ...groupBy(
      this.getYSBossInfo().sort((a, b) => a.subTab - b.subTab || a.subTab2 - b.subTab2),
      ({ subTab }) => subTab,
    ).values(),
  ];
  /** For each group of branded bosses: the index of the boss that the player selected last. */
  readonly selectChildState = this.ysBoss.map(() => 0);
  /** The numbers of living bosses: first by the map's id, and then by the key of the boss that `keyOf` returns. */
  readonly BossNum = new Map<number, Map<string, number>>();
  /** The number of all living bosses on a map, by the map's id. */
  readonly bossAllNum = new Map<number, number>();
  /** The shown page of the items that players have got from bosses. */
  loot: BossLootPage = { page: 0, pagemax: 0, list: [] };

  /** The selected tab of the window: a value of `BossTab`. */
  tab = 0;
  /** The selected group of elite bosses, counted from 1. */
  JselectIndex = 1;
  /** Index of the selected group of branded bosses. */
  selectIndex = 0;
  /** Index of the selected boss in the selected group of branded bosses. */
  selectChildIndex = 0;
  /** Id of the boss for which the window was opened; 0 for none. */
  bossId = 0;
  /** Id of the boss to which the player was last sent; 0 for none. */
  killBoss = 0;

  /** The table's row for each boss, by the creature's id. */
  private readonly rowOf = new Map(
    bossRows().flatMap((row) => row.breatureRelation.map((entry) => [entry, row] as const)),
  );
  /** The branded bosses on each map. */
  private branded = new Map<number, readonly BrandedBoss[]>();
  /** For each kind of boss, its last death on each map. */
  private readonly kills = new Map<number, readonly BossKill[]>();

  /** Takes the numbers of living bosses. Maps that aren't in the list keep their old numbers. */
  setServerBossnumData(maps: readonly BossMapNumData[]): void {
    for (const { mapId, bossInfo } of maps) {
      const counts = new Map<string, number>();
      let all = 0;
      for (const { entryId, bossNum } of bossInfo) {
        const row = this.getBossDataByBossID(entryId);
        if (!row) continue;
        counts.set(keyOf(row), (counts.get(keyOf(row)) ?? 0) + bossNum);
        all += bossNum;
      }
      this.BossNum.set(mapId, counts);
      this.bossAllNum.set(mapId, all);
    }
  }

  setServerBossYSInMap(maps: ReadonlyMap<number, readonly BrandedBoss[]>): void {
    this.branded = new Map(maps);
  }

  setServerBossbornData(entry: number, kills: readonly BossKill[]): void {
    this.kills.set(entry, kills);
  }

  getBrandedBosses(map: number): readonly BrandedBoss[] {
    return this.branded.get(map) ?? [];
  }

  getBossKills(entry: number): readonly BossKill[] {
    return this.kills.get(entry) ?? [];
  }

  /** Whether the server has sent the death of any boss. */
  get knowsKills(): boolean {
    return this.kills.size > 0;
  }

  getBossDataByBossID(entry: number): BossRow | undefined {
    return this.rowOf.get(entry);
  }

  getYSBossInfo(): BossRow[] {
    return bossRows().filter(({ tab }) => tab === BRANDED);
  }

  /** Whether the server has sent the numbers of living bosses for a map. */
  hasCounts(map: number): boolean {
    return this.BossNum.has(map);
  }

  /** The number of living bosses of one kind on a map. */
  countOn(map: number, row: BossRow): number {
    return this.BossNum.get(map)?.get(keyOf(row)) ?? 0;
  }

  /** The first boss of the selected group of elite bosses. */
  get eliteBoss(): BossRow | undefined {
    return this.normalBoss.get(this.JselectIndex)?.[0];
  }

  get brandedBoss(): BossRow | undefined {
    return this.getBranded(this.selectIndex, this.selectChildIndex);
  }

  /** Returns a boss of a group by its index, or the first one if the group has no such index. */
  getBranded(group: number, child: number): BossRow | undefined {
    const bosses = this.ysBoss[group];
    return bosses?.[child] ?? bosses?.[0];
  }

  /** Index of the group to which a branded boss belongs; −1 for other bosses. */
  findBrandedGroup(creature: number): number {
    return this.ysBoss.findIndex((bosses) => bosses.some(({ creatureId }) => creatureId === creature));
  }

  /** The maps on which a boss appears. Those that the player may enter come first. */
  getMapsOf(boss: BossRow): BossFightMapRow[] {
    const rows = boss.mapId
      .map((map) => this.getBossFightMapCfgByMapId(map))
      .filter((row): row is BossFightMapRow => row !== undefined);
    const isOpen = ({ mapId }: BossFightMapRow) => canTransMap(mapId);
    return [...rows.filter(isOpen), ...rows.filter((row) => !isOpen(row))];
  }

  /** Whether the player meets the conditions of a map. */
  canEnter(map: number): boolean {
    return canTransMap(map) && canTransMap2(map);
  }

  getBossFightMapCfgByMapId(map: number): BossFightMapRow | undefined {
    return bossMaps().find(({ mapId }) => mapId === map);
  }

  /** All maps to which the NPC who leads to this map can take the player. */
  getMapList(map: number): BossFightMapRow[] {
    const row = this.getBossFightMapCfgByMapId(map);
    return row ? bossMaps().filter(({ sign }) => sign === row.sign) : [];
  }

  /** Returns the id of the boss for which the window was opened if it appears on a map, otherwise 0. */
  isGotoBoss(map: number): number {
    return this.getBossDataByBossID(this.bossId)?.mapId.includes(map) ? this.bossId : 0;
  }

  /**
   * Returns the cell nearest to the player on which a creature appears. `undefined` if it doesn't appear on the map.
   */
  getMonsterPosById(map: number, entry: number): Cell | undefined {
    const { logicPos } = BaseSceneManager.myPlayer;
    const distanceTo = (cell: Cell) => ZelMapUtil.getDistance(logicPos, cell);
    return spawnCells(map, entry).sort((a, b) => distanceTo(a) - distanceTo(b))[0];
  }

  /**
   * Returns the cell of a living branded boss that isn't near the player. If there is none, returns a cell on which the
   * boss appears.
   */
  getYaoShuangPosById(map: number, entry: number): Cell | undefined {
    const now = serverNow();
    const { logicPos } = BaseSceneManager.myPlayer;
    const living = this.getBrandedBosses(map)
      .filter((boss) => boss.entryId === entry && boss.revivalTime <= now)
      .map(({ px: x, py: y }) => ({ x, y }));
    const isFar = (cell: Cell) =>
      map !== GConst.curSceneId || ZelMapUtil.getDistance(logicPos, cell) > NEAR_CELLS;
    return living.find(isFar) ?? spawnCells(map, entry)[0];
  }
}

/** All cells of a map on which a creature appears. */
const spawnCells = (map: number, entry: number): Cell[] =>
  spawnRows()
    .filter((spawn) => spawn.map === map && spawn.entry === entry)
    .map(({ positionX: x, positionY: y }) => ({ x, y }));
