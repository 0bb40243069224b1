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

/** A way of using an item: which items it is for, and what it does. */
export interface ItemUse {
  /** A feature's use that a double click in the bag has, too. */
  isForDoubleClick?: true;
  fits(item: SItem, row: ItemCfgRow): boolean;
  run(item: SItem, row: ItemCfgRow): void;
}

/** The name that a card changes. */
const ROLE_NAME = 1;
/** The furnace's page of things that the player has twice. */
const SPARES = { tab: 3, subTab: 0 };
/** Asks for the boss window to be open. */
const BOSS_CARD = 1010304;
const BOSS_TAB = 3;
/** Modes of the dialog that asks how many. */
const [SOME_TO_SPLIT, SOME_TO_USE] = [0, 1];

const isCard = (configId: number) => (item: SItem) => item.configId === configId;
const rule =
  (name: 'isUserAlertZX' | 'isZhiSheng' | 'isFashionPop' | 'isPetPop' | 'isBingJia') => (item: SItem) =>
    BagModel.ins()[name](item.configId);
const firstParam = (row: ItemCfgRow) => Number(row.useParams[0]);

const useSome = (item: SItem, count: number) => ItemService.ins().reqUseItem(item.id, count);
const useWhole = (item: SItem) => useSome(item, item.num);

const askCount = (mode: number) => (item: SItem) =>
  featurePopups.open('ItemUseAlert', (alert) => alert.update(item, mode));
/** Asks the player how many of a stack he wants to split off, or to use. */
export const askToSplit = askCount(SOME_TO_SPLIT);
export const askToUse = askCount(SOME_TO_USE);

/** Takes the player to somebody in the main city who deals with the item. */
const bringTo = (npc: number, refusal: () => string) => (): void => {
  if (CopyTypeModel.ins().isInCopy() || WorldBossModel.ins().isWorldBossMap()) notices.tip(refusal());
  else goToCityNpc(npc);
};

const escort: ItemUse = {
  fits: ({ configId }) => EscortModel.ins().isYaBiaoCostItem(configId),
  run: bringTo(GConst.YaBiaoTaskNPC, () => '当前场景不可跳转'),
};

const treasury: ItemUse = {
  fits: isCard(ItemConst.TreasuryKey),
  run: bringTo(GConst.TreasuryOutsideNPC, () =>
    Lang.get(
      CopyTypeModel.ins().isInSpecifyCopy(CopyType.Treasury) ? 'TreasuresKey_tips2' : 'TreasuresKey_tips1',
    ),
  ),
};

/** Ways that features bring; in an item's menu they come before those that its table gives. */
export const featureUses: ItemUse[] = [];

const link: ItemUse = {
  fits: (_item, row) => Boolean(row.operateLink),
  run: (_item, row) => textLinks.follow(row.operateLink),
};

/** The same from the pop-up, where some cards ask for more first. */
const checkedLink: ItemUse = {
  fits: link.fits,
  run(item, row) {
    if (item.configId === BOSS_CARD) {
      if (!ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_BOSSFIGHT, BOSS_TAB, -1, true)) return;
      useSome(item, 1);
    }
    if (
      IllusionStay.ins().isMultiTreasureItem(item.configId) &&
      row.requiredlevel > RoleModel.ins().info.level
    ) {
      notices.tip('您的使用等级不足');
      return;
    }
    link.run(item, row);
  },
};

const choiceBox: ItemUse = {
  fits: rule('isUserAlertZX'),
  run: (item) => featurePopups.open('BoxChooseAlert', (alert) => alert.update(item)),
};

/** Lifts the player to a turn, and pays him off when he is above it. */
const turnPill: ItemUse = {
  fits: rule('isZhiSheng'),
  run(item, row) {
    const [from, paidFrom, payment, count] = row.useParams.map(Number);
    const { zslevel } = RoleModel.ins().info;
    if (zslevel < from) {
      notices.tip(`转生等级达&nbsp;<font color='#ff0000'>${from}</font>&nbsp;转可使用`);
      return;
    }
    if (!useSome(item, 1) || zslevel < paidFrom) return;
    const name = ConfigData.ins().ItemCfg[payment]?.name1 ?? '';
    notices.tip(
      `转生等级超过&nbsp;<font color='#00ff00'>${paidFrom}</font>&nbsp;转，已自动转化为&nbsp;<font color='#ffff00'>${name}x${count}</font>`,
    );
  },
};

const nameCard: ItemUse = {
  fits: isCard(ItemConst.CHANGE_NAME),
  run: () => featurePopups.open('ChangeNameAlert', (alert) => alert.setType(ROLE_NAME)),
};

/** Nothing answers it. */
const searchOrder: ItemUse = { fits: isCard(ItemConst.SEARCH_PLAYER_ORDER), run: () => {} };

const jobCard: ItemUse = {
  fits: isCard(ItemConst.CHANGE_JOB),
  run(_item, row) {
    const turn = firstParam(row);
    if (RoleModel.ins().info.zslevel >= turn) WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_TRANSFER);
    else notices.tip(Lang.get('TransferJob_tips2', turn));
  },
};

/** Clothes and pets that the player has already are melted down. */
const spare: ItemUse = {
  fits: (item, row) =>
    (rule('isFashionPop')(item) && FashionModel.ins().hasFashion(firstParam(row))) ||
    (rule('isPetPop')(item) && PetModel.ins().hasPet(firstParam(row))),
  run() {
    const furnace = GConst.WINDOW_MODULE_SHENLU;
    if (!ViewOpenManager.ins().isOpenByWinId(furnace, SPARES.tab, SPARES.subTab, true)) return;
    WindowManager.ins().openWindowEx(furnace, { ...SPARES });
  },
};

const fusionPart: ItemUse = {
  fits: rule('isBingJia'),
  run: (item) => ViewOpenManager.ins().openWindow(GConst.WINDOW_BING_JIA, { data: item }),
};

const stack: ItemUse = {
  fits: (_item, { itemstatscount }) => itemstatscount === 1,
  run(item, { statscountBtn }) {
    if (statscountBtn === 1 && item.num > 1) askToUse(item);
    else useWhole(item);
  },
};

const plain: ItemUse = { fits: () => true, run: (item) => useSome(item, 1) };

const equipment: ItemUse = { fits: (item) => BagModel.ins().isItemEquip(item.configId), run: wearFromBag };

const wholeOrOne: ItemUse = {
  fits: () => true,
  run: (item, { itemstatscount }) => useSome(item, itemstatscount ? item.num : 1),
};

/** Puts a piece on; its icon starts from the bag. */
export function wearFromBag(item: SItem): void {
  wornFrom.place = wornFrom.inBag;
  ItemService.ins().reqItemEquipProp(item);
}

const useOf = (uses: readonly ItemUse[], item: SItem, row: ItemCfgRow) =>
  uses.find((use) => use.fits(item, row));

const run = (uses: readonly ItemUse[]) => (item: SItem) => {
  const row = item.getLocalInfo;
  if (row) useOf(uses, item, row)?.run(item, row);
};

const among = (uses: () => readonly ItemUse[]): ItemUse => ({
  fits: (item, row) => useOf(uses(), item, row) !== undefined,
  run: (item, row) => useOf(uses(), item, row)?.run(item, row),
});
const byFeature = among(() => featureUses);
const byFeatureAtOnce = among(() => featureUses.filter(({ isForDoubleClick }) => isForDoubleClick));

/** "Use" in an item's menu. */
export const useFromMenu = run([
  escort,
  treasury,
  byFeature,
  checkedLink,
  choiceBox,
  turnPill,
  nameCard,
  searchOrder,
  jobCard,
  spare,
  fusionPart,
  stack,
  plain,
]);

/** A double click in the bag. */
export const useByDoubleClick = run([
  link,
  equipment,
  choiceBox,
  turnPill,
  byFeatureAtOnce,
  nameCard,
  searchOrder,
  jobCard,
  spare,
  wholeOrOne,
]);
