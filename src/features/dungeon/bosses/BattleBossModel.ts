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

/** Tabs of the window, one less than in the table. */
export const BossTab = { elite: 0, branded: 1, personal: 2, world: 3 } as const;
const [ELITE, BRANDED] = [1, 2];
/** A branded boss this near is the one that the player has just come from. */
const LEAST_DISTANCE = 8;

const groupBy = <Row>(rows: readonly Row[], key: (row: Row) => number): Map<number, Row[]> => {
  const groups = new Map<number, Row[]>();
  for (const row of rows) groups.set(key(row), [...(groups.get(key(row)) ?? []), row]);
  return groups;
};

const keyOf = ({ tab, subTab, subTab2 }: BossRow) => `${tab}_${subTab}_${subTab2}`;

/** All that is known of the bosses of the field, and which of them the player looks at. */
export class BattleBossModel extends BaseClass {
  /** Elite bosses by their group. */
  readonly normalBoss = groupBy(
    bossRows().filter(({ tab }) => tab === ELITE),
    ({ subTab }) => subTab,
  );
  /** Groups of branded bosses, each in the order of its sub-tabs. */
  readonly ysBoss = [
    ...groupBy(
      this.getYSBossInfo().sort((a, b) => a.subTab - b.subTab || a.subTab2 - b.subTab2),
      ({ subTab }) => subTab,
    ).values(),
  ];
  /** For each branded group the boss that was chosen last. */
  readonly selectChildState = this.ysBoss.map(() => 0);
  /** Living bosses of a map by the place of their row, and all together. */
  readonly BossNum = new Map<number, Map<string, number>>();
  readonly bossAllNum = new Map<number, number>();
  loot: BossLootPage = { page: 0, pagemax: 0, list: [] };

  /** What the window shows: its tab, the elite group, the branded group and the boss in it. */
  tab = 0;
  JselectIndex = 1;
  selectIndex = 0;
  selectChildIndex = 0;
  /** The boss that the window was asked for. */
  bossId = 0;
  /** Whom the player was last sent to. */
  killBoss = 0;

  private readonly rowOf = new Map(
    bossRows().flatMap((row) => row.breatureRelation.map((entry) => [entry, row] as const)),
  );
  private branded = new Map<number, readonly BrandedBoss[]>();
  private readonly kills = new Map<number, readonly BossKill[]>();

  /** Maps that aren't in the list keep their numbers. */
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

  /** Some boss's death has been told of. */
  get knowsKills(): boolean {
    return this.kills.size > 0;
  }

  getBossDataByBossID(entry: number): BossRow | undefined {
    return this.rowOf.get(entry);
  }

  getYSBossInfo(): BossRow[] {
    return bossRows().filter(({ tab }) => tab === BRANDED);
  }

  /** The server has told how many live on a map. */
  hasCounts(map: number): boolean {
    return this.BossNum.has(map);
  }

  /** How many of a boss live on a map. */
  countOn(map: number, row: BossRow): number {
    return this.BossNum.get(map)?.get(keyOf(row)) ?? 0;
  }

  /** The first boss of the elite group that is shown. */
  get eliteBoss(): BossRow | undefined {
    return this.normalBoss.get(this.JselectIndex)?.[0];
  }

  get brandedBoss(): BossRow | undefined {
    return this.getBranded(this.selectIndex, this.selectChildIndex);
  }

  /** A group that has no boss at that place shows its first. */
  getBranded(group: number, child: number): BossRow | undefined {
    const bosses = this.ysBoss[group];
    return bosses?.[child] ?? bosses?.[0];
  }

  /** The maps of a boss, those first which the player may enter. */
  getMapsOf(boss: BossRow): BossFightMapRow[] {
    const rows = boss.mapId
      .map((map) => this.getBossFightMapCfgByMapId(map))
      .filter((row): row is BossFightMapRow => row !== undefined);
    const isOpen = ({ mapId }: BossFightMapRow) => canTransMap(mapId);
    return [...rows.filter(isOpen), ...rows.filter((row) => !isOpen(row))];
  }

  canEnter(map: number): boolean {
    return canTransMap(map) && canTransMap2(map);
  }

  getBossFightMapCfgByMapId(map: number): BossFightMapRow | undefined {
    return bossMaps().find(({ mapId }) => mapId === map);
  }

  /** The maps that are reached through the same townsperson as this one. */
  getMapList(map: number): BossFightMapRow[] {
    const row = this.getBossFightMapCfgByMapId(map);
    return row ? bossMaps().filter(({ sign }) => sign === row.sign) : [];
  }

  /** The boss that the window was asked for, when it lives on that map. */
  isGotoBoss(map: number): number {
    return this.getBossDataByBossID(this.bossId)?.mapId.includes(map) ? this.bossId : 0;
  }

  /** The nearest place where a creature comes to life on a map. */
  getMonsterPosById(map: number, entry: number): Cell | undefined {
    const me = BaseSceneManager.myPlayer.logicPos;
    const far = (cell: Cell) => ZelMapUtil.getDistance(me, cell);
    return cellsOf(map, entry).sort((one, other) => far(one) - far(other))[0];
  }

  /** A living branded boss that isn't beside the player; or else the place where it comes to life. */
  getYaoShuangPosById(map: number, entry: number): Cell | undefined {
    const now = serverNow();
    const me = BaseSceneManager.myPlayer.logicPos;
    const alive = this.getBrandedBosses(map)
      .filter((boss) => boss.entryId === entry && boss.revivalTime <= now)
      .map(({ px: x, py: y }) => ({ x, y }));
    const isFar = (cell: Cell) =>
      map !== GConst.curSceneId || ZelMapUtil.getDistance(me, cell) > LEAST_DISTANCE;
    return alive.find(isFar) ?? cellsOf(map, entry)[0];
  }
}

const cellsOf = (map: number, entry: number): Cell[] =>
  spawnRows()
    .filter((spawn) => spawn.map === map && spawn.entry === entry)
    .map(({ positionX: x, positionY: y }) => ({ x, y }));
