import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { CopyType } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import type { ItemCfgRow } from '../../core/ResUrl';
import { textLinks } from '../../core/textLinks';
import { Lang } from '../../core/texts/Lang';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import { WorldBossModel } from '../../model/boss/WorldBossModel';
import { PetModel } from '../../model/companion/PetModel';
import { BagModel } from '../../model/item/BagModel';
import { ItemService } from '../../model/item/ItemService';
import type { SItem } from '../../model/item/SItem';
import { CopyTypeModel } from '../../model/map/CopyTypeModel';
import { EscortModel } from '../../model/map/EscortModel';
import { IllusionStay } from '../../model/map/IllusionStay';
import { FashionModel } from '../../model/role/FashionModel';
import { RoleModel } from '../../model/role/RoleModel';
import { goToCityNpc } from '../../world/travel';
import { wornFrom } from './wornFrom';

/** What happens when the player uses an item of a certain kind. */
export interface ItemUse {
  /** Whether a double click in the bag does the same as "use" in the item's menu. Only for uses that features add. */
  isForDoubleClick?: true;
  /** Whether an item is of this kind. */
  fits(item: SItem, row: ItemCfgRow): boolean;
  run(item: SItem, row: ItemCfgRow): void;
}

/**
 * The uses that features add. An item's menu tries them after those for escort items and treasury keys, and before all
 * others.
 */
export const featureUses: ItemUse[] = [];

/** Tells the pop-up `ChangeNameAlert` that the player changes his own name, not that of his guild. */
const ROLE_NAME = 1;
/** Page of the furnace window on which the player melts clothes and pets that he has twice. */
const MELTING_PAGE = { tab: 3, subTab: 0 };
/** Id of a card that leads to the boss window. The player can use it only when he may open that window. */
const BOSS_CARD = 1010304;
const BOSS_TAB = 3;
/** Makes the pop-up `ItemUseAlert` ask how many items to split off. */
const SPLIT_MODE = 0;
/** Makes the pop-up `ItemUseAlert` ask how many items to use. */
const USE_MODE = 1;
/** The item table may have this text in place of an empty one, for an item without a link. */
const NO_LINK = '0';

/** The first parameter of an item's use, from the item table. */
const firstParam = (row: ItemCfgRow) => Number(row.useParams[0]);

const useSome = (item: SItem, count: number) => ItemService.ins().reqUseItem(item.id, count);

/** Asks the player how many items of a stack he wants to split off. */
export function askToSplit(item: SItem): void {
  featurePopups.open('ItemUseAlert', (alert) => alert.update(item, SPLIT_MODE));
}

/** Asks the player how many items of a stack he wants to use. */
export function askToUse(item: SItem): void {
  featurePopups.open('ItemUseAlert', (alert) => alert.update(item, USE_MODE));
}

/** Puts a piece on. Its icon flies from the cell of the bag to the equipment slot. */
export function wearFromBag(item: SItem): void {
  wornFrom.place = wornFrom.inBag;
  ItemService.ins().reqItemEquipProp(item);
}

// The following items take the player to an NPC in the main city.

/** Whether the player is in a dungeon or on the map of a world boss. Then he isn't taken to an NPC. */
const isInSpecialFight = () => CopyTypeModel.ins().isInCopy() || WorldBossModel.ins().isWorldBossMap();

const escortItem: ItemUse = {
  fits: ({ configId }) => EscortModel.ins().isYaBiaoCostItem(configId),
  run() {
    if (isInSpecialFight()) notices.tip('当前场景不可跳转');
    else goToCityNpc(GConst.YaBiaoTaskNPC);
  },
};

const treasuryKey: ItemUse = {
  fits: ({ configId }) => configId === ItemConst.TreasuryKey,
  run() {
    if (!isInSpecialFight()) {
      goToCityNpc(GConst.TreasuryOutsideNPC);
      return;
    }
    const isInTreasury = CopyTypeModel.ins().isInSpecifyCopy(CopyType.Treasury);
    notices.tip(Lang.get(isInTreasury ? 'TreasuresKey_tips2' : 'TreasuresKey_tips1'));
  },
};

// The following uses are for items with a link in the item table.

const link: ItemUse = {
  fits: (_item, { operateLink }) => Boolean(operateLink) && operateLink !== NO_LINK,
  run: (_item, row) => textLinks.follow(row.operateLink),
};

/** Follows an item's link from its menu. Some cards have more conditions, which are checked first. */
const checkedLink: ItemUse = {
  fits: link.fits,
  run(item, row) {
    if (item.configId === BOSS_CARD) {
      const hasBosses = ViewOpenManager.ins().isOpenByWinId(
        GConst.WINDOW_MODULE_BOSSFIGHT,
        BOSS_TAB,
        -1,
        true,
      );
      if (!hasBosses) return;
      useSome(item, 1);
    }
    const isLevelTooLow = row.requiredlevel > RoleModel.ins().info.level;
    if (isLevelTooLow && IllusionStay.ins().isMultiTreasureItem(item.configId)) {
      notices.tip('您的使用等级不足');
      return;
    }
    link.run(item, row);
  },
};

// The following uses are for cards, boxes and pills.

/** A box from which the player chooses one of several rewards. */
const choiceBox: ItemUse = {
  fits: ({ configId }) => BagModel.ins().isUserAlertZX(configId),
  run: (item) => featurePopups.open('BoxChooseAlert', (alert) => alert.update(item)),
};

/**
 * A pill that raises the player's reincarnation level. If he is already above the level to which the pill leads, the
 * server gives him another item instead.
 */
const reincarnationPill: ItemUse = {
  fits: ({ configId }) => BagModel.ins().isZhiSheng(configId),
  run(item, row) {
    const [neededLevel, replacedFrom, replacement, count] = row.useParams.map(Number);
    const { zslevel } = RoleModel.ins().info;
    if (zslevel < neededLevel) {
      notices.tip(`转生等级达&nbsp;<font color='#ff0000'>${neededLevel}</font>&nbsp;转可使用`);
      return;
    }
    const isSent = useSome(item, 1);
    if (!isSent || zslevel < replacedFrom) return;
    const name = ConfigData.ins().ItemCfg[replacement]?.name1 ?? '';
    notices.tip(
      `转生等级超过&nbsp;<font color='#00ff00'>${replacedFrom}</font>&nbsp;转，已自动转化为&nbsp;<font color='#ffff00'>${name}x${count}</font>`,
    );
  },
};

const nameCard: ItemUse = {
  fits: ({ configId }) => configId === ItemConst.CHANGE_NAME,
  run: () => featurePopups.open('ChangeNameAlert', (alert) => alert.setType(ROLE_NAME)),
};

/**
 * A card that finds other players. Using it from the bag does nothing. Without this entry, it would be used up like
 * other items.
 */
const searchCard: ItemUse = {
  fits: ({ configId }) => configId === ItemConst.SEARCH_PLAYER_ORDER,
  run() {},
};

const jobCard: ItemUse = {
  fits: ({ configId }) => configId === ItemConst.CHANGE_JOB,
  run(_item, row) {
    const neededLevel = firstParam(row);
    const canChange = RoleModel.ins().info.zslevel >= neededLevel;
    if (canChange) WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_TRANSFER);
    else notices.tip(Lang.get('TransferJob_tips2', neededLevel));
  },
};

/**
 * Clothes or a pet that the player already has. The furnace window opens, where he can melt them into something else.
 */
const duplicate: ItemUse = {
  fits({ configId }, row) {
    const bag = BagModel.ins();
    if (bag.isFashionPop(configId) && FashionModel.ins().hasFashion(firstParam(row))) return true;
    return bag.isPetPop(configId) && PetModel.ins().hasPet(firstParam(row));
  },
  run() {
    const furnace = GConst.WINDOW_MODULE_SHENLU;
    const { tab, subTab } = MELTING_PAGE;
    if (!ViewOpenManager.ins().isOpenByWinId(furnace, tab, subTab, true)) return;
    WindowManager.ins().openWindowEx(furnace, { ...MELTING_PAGE });
  },
};

/** A part that can be fused into a piece of equipment. */
const fusionPart: ItemUse = {
  fits: ({ configId }) => BagModel.ins().isBingJia(configId),
  run: (item) => ViewOpenManager.ins().openWindow(GConst.WINDOW_BING_JIA, { data: item }),
};

// The following uses are for all other items.

/** Items of which the player can use many at the same time. The table says whether he is asked for the number. */
const stack: ItemUse = {
  fits: (_item, { itemstatscount }) => itemstatscount === 1,
  run(item, { statscountBtn }) {
    if (statscountBtn === 1 && item.num > 1) askToUse(item);
    else useSome(item, item.num);
  },
};

const singleItem: ItemUse = { fits: () => true, run: (item) => useSome(item, 1) };

const equipment: ItemUse = { fits: (item) => BagModel.ins().isItemEquip(item.configId), run: wearFromBag };

/** For double clicks: uses a whole stack without a question, or a single item. */
const stackOrSingleItem: ItemUse = {
  fits: () => true,
  run: (item, { itemstatscount }) => useSome(item, itemstatscount ? item.num : 1),
};

/** Returns the first use in the list that fits an item. */
const findUse = (uses: readonly ItemUse[], item: SItem, row: ItemCfgRow) =>
  uses.find((use) => use.fits(item, row));

/**
 * Creates one use that stands for all uses in a list. `getUses` is called each time, because features add to the list
 * later.
 */
const joinUses = (getUses: () => readonly ItemUse[]): ItemUse => ({
  fits: (item, row) => findUse(getUses(), item, row) !== undefined,
  run: (item, row) => findUse(getUses(), item, row)?.run(item, row),
});

const anyFeatureUse = joinUses(() => featureUses);
const doubleClickFeatureUse = joinUses(() => featureUses.filter(({ isForDoubleClick }) => isForDoubleClick));

/** The uses in an item's menu. The first one that fits is taken. */
const MENU_USES: readonly ItemUse[] = [
  escortItem,
  treasuryKey,
  anyFeatureUse,
  checkedLink,
  choiceBox,
  reincarnationPill,
  nameCard,
  searchCard,
  jobCard,
  duplicate,
  fusionPart,
  stack,
  singleItem,
];

/** The uses of a double click in the bag. The first one that fits is taken. */
const DOUBLE_CLICK_USES: readonly ItemUse[] = [
  link,
  equipment,
  choiceBox,
  reincarnationPill,
  doubleClickFeatureUse,
  nameCard,
  searchCard,
  jobCard,
  duplicate,
  stackOrSingleItem,
];

function useItem(item: SItem, uses: readonly ItemUse[]): void {
  const row = item.getLocalInfo;
  if (row) findUse(uses, item, row)?.run(item, row);
}

/** Uses an item as the entry "use" of its menu does. */
export const useFromMenu = (item: SItem): void => useItem(item, MENU_USES);

/** Uses an item as a double click in the bag does. */
export const useByDoubleClick = (item: SItem): void => useItem(item, DOUBLE_CLICK_USES);
