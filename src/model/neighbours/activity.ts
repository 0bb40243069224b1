import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';

/** Scenes of this kind are flag fights. */
const FLAG_FIGHT = 17;

interface LootBox {
  uid: number;
  entry: number;
  x: number;
  y: number;
}

/** Activities and cross-server events. */
export const activity = {
  /** The own server plays together with others. */
  hasKuaFu: () => false,
  /** What escorts and the timed realm cost. */
  isYaBiaoCostItem: (_itemId: number) => false,
  isMultiTreasureItem: (_itemId: number) => false,
  isFlagFightMode: () => ConfigData.ins.WorldMapInfo[GConst.curSceneId]?.subType === FLAG_FIGHT,
  isPKLootMap: () =>
    GConst.curSceneId === GConst.SCENE_LOOT_MAP || GConst.curSceneId === GConst.SCENE_TIANDI_MAP,
  /** The loot map: its boxes, how many of each kind there are, and the nearest of a kind. */
  getBoxes: (): readonly LootBox[] => [],
  lootMapAry: (): readonly { type: number; name: string; num: number }[] => [],
  getNearbyByType: (_kind: number, _cell: { x: number; y: number }): LootBox | undefined => undefined,
  repLootData: (): void => {},
  /** The treasury: the layer where the player is, coming in, going out and further down. */
  treasuryLayer: () => 0,
  sendC2750: (): void => {},
  sendC2751: (): void => {},
  sendC2752: (): void => {},
  /** Dug boxes that will come back. */
  getRefreshBoxes: (): { id: number; time: number; x: number; y: number }[] => [],
  /** On a treasury map whose layer isn't passed nobody else is there. */
  isTreasuryClosed: () => false,
  /** The cart that the player guards drives on over that border. */
  isYaBiaoChanging: (_scene: number) => false,
  isYaBiaoing: () => false,
  /** The player walks beside its cart. */
  followsCart: () => false,
  /** Pays for a cart at somebody; false when there is nothing to pay. */
  showBiaoCheReward: (_npc: number) => false,
  /** The siege: 1 while it is fought. */
  getGuildWarState: () => 0,
  isGuildWarPreShowTime: () => false,
  isGuildWarForbiddenPort: (_port: number) => false,
  getHasTimes: (_kind: number) => 0,
  reqCollectTime: (_id: number): void => {},
  reqYaoShenData: (): void => {},
  setAchieveTime: (_seconds: number): void => {},
  getSerInfoByCamp: (_camp: number): { serverId: number } | null => null,
  /** Servers of the own cross-server group by their id. */
  getSerInfo: (_server: number): { colorindex: number } | null => null,
  crossServerId: () => 0,
  isInMultiTreasureMap: () => false,
  /** Asks whether the player really wants to leave that map. */
  showExitConfirmAlert: (_owner: object, _onSure: () => void): void => {},
};
