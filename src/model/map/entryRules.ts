import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import { firstBy } from '../../core/lookups';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { bossMaps, type EnterMapLimitRow } from '../boss/records';
import { ActivityModel } from '../day/ActivityModel';
import { ForgeModel } from '../equipment/ForgeModel';
import { BagModel } from '../item/BagModel';
import { PrivilegeCardModel } from '../role/PrivilegeCardModel';
import { RankLevelManager } from '../role/RankLevelManager';
import { RoleModel } from '../role/RoleModel';
import { StuntModel } from '../role/StuntModel';

/*
 * What a player needs to enter a map. Three functions answer this, each from columns of its own:
 *
 * - `canTransMap`: the condition, for example a level or an item (`limitType` and `limitValue` of `EnterMapLimit`).
 * - `canTransMap1`: the price, in money or as a privilege card (`limitType2` and `limitValue2` of `EnterMapLimit`).
 * - `canTransMap2`: the level for the bosses of the map (`type` and `param` of `BossFightMap`).
 *
 * `limitType2` has a second meaning: if `doubleLimit` is 1, the condition is a privilege card and a level, and
 * `limitType2` is the kind of that level (`LevelKind`).
 */

// Items whose sources are shown to players who need experience or money.
const EXPERIENCE_ITEM = 1_010_058;
const GOLD_ITEM = 1_019_000;
const INGOT_ITEM = 1_019_095;

/** Key of the function for reincarnations. */
const REINCARNATION = 150;
/** Key of the function for military ranks. */
const MILITARY_RANKS = 148;
/** Tab of the player's window with his military rank. */
const RANK_TAB = 2;

const DECORATION_SLOTS = [74, 75, 76, 77, 78, 79];
const MEDAL_SLOT = 26;
/** `subtype` of decorations. */
const DECORATION = 13;
/** `subtype` of medals. */
const MEDAL = 7;

/** Id of the first of the four artifacts. */
const FIRST_ARTIFACT = 21_001;
const SYMBOLS = [1, 2, 3, 4];

/** `limitType2` of maps that cost ingots. */
const INGOTS = 18;
/** `limitType2` of maps that cost gold. */
const GOLD = 20;
/** `limitType` and `limitType2` of maps for players with a privilege card. */
const CARD = 26;

/**
 * The kind of level that a map asks for: `type` in `BossFightMap`, and `limitType2` in `EnterMapLimit` if `doubleLimit`
 * is 1.
 */
const LevelKind = { level: 1, reincarnation: 2 } as const;

/** The result of `help` if the window that it opens needs no message. */
const NO_MESSAGE = '';

/** Why a player may not enter a map. */
interface Refusal {
  /** The message for the player; nothing is shown without one. */
  text?: string;
  /**
   * Opens a window in which the player can get what he needs. The result decides on the message: `undefined` shows
   * `text`, `NO_MESSAGE` shows nothing, and any other text is shown in place of `text`.
   */
  help?: () => string | undefined;
}

/** A rule for entering a map. Returns null if the player meets it, and otherwise why he doesn't. */
type Rule = (limit: number, row: EnterMapLimitRow) => Refusal | null;

const ownPlayer = () => RoleModel.ins().info;
const symbolLevel = (symbol: number) => StuntModel.ins().getStuntLevelById(symbol) ?? 0;

/** Opens a window. Returns `undefined`, so that `help` can return the call: the message is then shown, too. */
function openWindow(window: number, data: unknown = null): undefined {
  ViewOpenManager.ins().openWindow(window, data);
}

/** Shows where the player can get an item. Does nothing for item 0. */
function showSources(item: number): undefined {
  if (item) notices.missingItem(item);
}

/** Opens the window for reincarnations. If the player can't use it yet, returns a message that says so. */
function openReincarnation(): string | undefined {
  if (!ViewOpenManager.ins().isOpenByOnlyId(REINCARNATION)) return '转生功能未开启';
  return openWindow(GConst.WINDOW_ZHUANSHENG);
}

/** Opens the window for military ranks. If the player can't use it yet, returns a message that says so. */
function openMilitaryRanks(): string | undefined {
  if (!ViewOpenManager.ins().isOpenByOnlyId(MILITARY_RANKS)) return '军衔功能未开启';
  return openWindow(GConst.WINDOW_MODULE_ROLE, [RANK_TAB]);
}

/** A rule that the player meets if `getValue` returns at least the limit. */
function atLeast(getValue: () => number, getText: (limit: number) => string, help?: Refusal['help']): Rule {
  return (limit) => (getValue() >= limit ? null : { text: getText(limit), help });
}

/** Makes a rule: the player needs a certain stage of an artifact. `index` is the artifact's number, from 0. */
function artifact(index: number, name: string): Rule {
  return atLeast(
    () => ForgeModel.ins().stageOf(FIRST_ARTIFACT + index) ?? 0,
    (limit) => `当前地图需要${name}等级达到${limit}阶进入`,
  );
}

/** Makes a rule: the player needs a certain level of one of the four symbols (powers that he pays to raise). */
function symbol(number: number): Rule {
  return atLeast(
    () => symbolLevel(number),
    (limit) => `当前地图需要四象${number}等级达到${limit}级进入`,
  );
}

/** Makes a rule: the player must wear items of a certain stage in all these slots. */
function worn(slots: readonly number[], subtype: number): Rule {
  return (stage) => {
    const missingSlot = slots.find((slot) => getWornStage(slot) < stage);
    if (missingSlot === undefined) return null;
    return { help: () => showSources(getItemId(subtype, stage, missingSlot)) };
  };
}

/** Stage of the item in a slot; 0 for an empty slot. */
function getWornStage(slot: number): number {
  const items = BagModel.ins().getContainerList(BagModel.ID_EQUIP);
  const piece = items.find((item) => item?.getLocalInfo?.inventorytype === slot);
  return piece?.getLocalInfo?.advance ?? 0;
}

/** Id of the item of a certain stage for a slot; 0 if there is none. */
function getItemId(subtype: number, advance: number, inventorytype: number): number {
  const kind = { type: ItemConst.BIG_TYPE_1, subtype, advance, inventorytype };
  return firstBy(ConfigData.ins().ItemCfg, kind)?.entry ?? 0;
}

/** A rule: the player needs an item in his bag. */
const holdsItem: Rule = (item) => {
  if (BagModel.ins().getItemCount(item) > 0) return null;
  const row = ConfigData.ins().ItemCfg[item];
  return { text: row ? `当前地图需要凭证 ${row.name1} 方可进入` : '' };
};

/** A rule: the player needs a privilege card. If the row's `doubleLimit` is set, he also needs a level. */
const holdsCard: Rule = (card, row) => {
  const hasCard = PrivilegeCardModel.ins().getPrivilegeCardFlag(card);
  if (row.doubleLimit === 1) return holdsCardAndLevel(hasCard, row);
  if (hasCard) return null;
  return { text: row.taskRestrict, help: () => openWindow(GConst.WINDOW_MODULE_PRIVILEGECARD) };
};

/**
 * A rule for maps that ask for a privilege card and a level. If the player lacks only one of them, the window where he
 * can get it opens instead of a message.
 */
function holdsCardAndLevel(hasCard: boolean, row: EnterMapLimitRow): Refusal | null {
  const { limitType2: levelKind, limitValue2: neededLevel, taskRestrict: text } = row;
  const { level, zslevel } = ownPlayer();
  const isHighEnough = (levelKind === LevelKind.reincarnation ? zslevel : level) >= neededLevel;
  if (isHighEnough && hasCard) return null;
  if (!isHighEnough && !hasCard) return { text };
  const window = hasCard ? GConst.WINDOW_ZHUANSHENG : GConst.WINDOW_MODULE_PRIVILEGECARD;
  const help = () => {
    openWindow(window);
    return NO_MESSAGE;
  };
  return { text, help };
}

/** The conditions for entering maps, by `limitType`. Nobody can enter a map with another `limitType`. */
const RULES: Record<number, Rule> = {
  1: atLeast(
    () => ownPlayer().level,
    (limit) => `当前地图需要${limit}等级进入`,
    () => showSources(EXPERIENCE_ITEM),
  ),
  2: atLeast(
    () => ownPlayer().zslevel,
    (limit) => `当前地图需要${limit}转进入`,
    openReincarnation,
  ),
  3: atLeast(
    () => ownPlayer().viplevel,
    (limit) => `当前地图需要vip等级达到${limit}级进入`,
  ),
  4: atLeast(
    () => (ownPlayer().guildid ? ownPlayer().factionlevel : -1),
    (limit) => `当前地图需要公会等级达到${limit}级进入`,
  ),
  5: artifact(0, '昆仑镜'),
  6: artifact(1, '神农鼎'),
  7: artifact(2, '轩辕剑'),
  8: artifact(3, '崆峒印'),
  9: atLeast(
    () => ForgeModel.ins().allGodLevel,
    (limit) => `当前地图需要神器总等级达到${limit}级进入`,
  ),
  10: symbol(1),
  11: symbol(2),
  12: symbol(3),
  13: symbol(4),
  14: holdsItem,
  15: atLeast(
    () => SYMBOLS.reduce((sum, number) => sum + symbolLevel(number), 0),
    (limit) => `当前地图需要四象总等级达到${limit}级进入`,
  ),
  21: worn(DECORATION_SLOTS, DECORATION),
  22: (limit, { taskRestrict: text }) => ((ownPlayer().maxattack || 0) >= limit ? null : { text }),
  23: worn([MEDAL_SLOT], MEDAL),
  24: (limit) => (RankLevelManager.ins().level >= limit ? null : { help: openMilitaryRanks }),
  25: atLeast(
    () => ActivityModel.ins().accurateServiceDay,
    (limit) => `开服${limit}天后才可以进入`,
  ),
  [CARD]: holdsCard,
};

/**
 * Tells the player why he may not enter. Always returns false, the answer of the functions that call it.
 *
 * @param showsMessage Shows the message.
 * @param opensHelp Opens the window in which the player can get what he needs.
 */
function refuse({ text = '', help }: Refusal, showsMessage: boolean, opensHelp: boolean): false {
  const helpText = opensHelp ? help?.() : undefined;
  const message = helpText ?? text;
  if (showsMessage && message) notices.tip(message);
  return false;
}

/**
 * Whether the player meets the condition of a map, for example a level or an item. If he doesn't, `showsMessage` tells
 * him why, and `opensHelp` opens the window in which he can get what he needs. Some conditions have no message or no
 * window.
 */
export function canTransMap(map: number, showsMessage = false, opensHelp = false): boolean {
  const row = ConfigData.ins().EnterMapLimit[map];
  if (!row?.limitValue) return true;
  const rule = RULES[row.limitType];
  const refusal = rule ? rule(row.limitValue, row) : {};
  return refusal === null || refuse(refusal, showsMessage, opensHelp);
}

/** A kind of money that maps cost. */
interface Money {
  icon: number;
  /** Returns how much the player has. */
  getOwned: () => number;
  /** The message for a player who has too little. */
  text: string;
  /** The item whose sources are shown to a player who has too little. */
  item: number;
}

/** The kinds of money that maps cost, by `limitType2`. */
const MONEY: Record<number, Money> = {
  [INGOTS]: {
    icon: 19_000,
    getOwned: () => ownPlayer().ingot,
    text: '您的元宝不足，请获取后再来',
    item: INGOT_ITEM,
  },
  [GOLD]: {
    icon: 19_099,
    getOwned: () => ownPlayer().gold,
    text: '您的金币不足，请获取后再来',
    item: GOLD_ITEM,
  },
};

/** Messages for players without a privilege card, by the card's number. */
const MISSING_CARD: Record<number, string> = {
  1: '需要钻石月卡，请获取后再来',
  2: '需要至尊月卡，请获取后再来',
};

/** Id of the icon for the money that a map costs; 0 if it costs none. */
export const moneyIcon = (map: number): number =>
  MONEY[ConfigData.ins().EnterMapLimit[map]?.limitType2]?.icon ?? 0;

/**
 * Whether the player can pay the price of a map: money, or a privilege card that he must own. If he can't,
 * `showsMessage` tells him why, and `opensHelp` shows where he can get the money. Returns false without a message if the
 * price is of another kind.
 */
export function canTransMap1(map: number, showsMessage = false, opensHelp = false): boolean {
  const row = ConfigData.ins().EnterMapLimit[map];
  if (!row) return true;
  // `value` is the amount of money, or the number of the privilege card.
  const { limitType2: kind, limitValue2: value } = row;
  if (kind === CARD && MISSING_CARD[value]) {
    const hasCard = PrivilegeCardModel.ins().getPrivilegeCardFlag(value);
    return hasCard || refuse({ text: MISSING_CARD[value] }, showsMessage, opensHelp);
  }
  const money = MONEY[kind];
  if (!money) return false;
  if (money.getOwned() >= value) return true;
  return refuse({ text: money.text, help: () => showSources(money.item) }, showsMessage, opensHelp);
}

/**
 * Whether the player's level or reincarnation level is high enough for the bosses of a map. If it isn't, `showsMessage`
 * tells him so, and `opensHelp` opens the window in which he can raise it.
 */
export function canTransMap2(map: number, showsMessage = false, opensHelp = false): boolean {
  const row = bossMaps().find(({ mapId }) => mapId === map);
  if (!row) return true;
  const { level, zslevel } = ownPlayer();
  if (row.type === LevelKind.level) {
    if (level >= row.param) return true;
    const help = () => showSources(EXPERIENCE_ITEM);
    return refuse({ text: '您的等级不足，请提升后再来', help }, showsMessage, opensHelp);
  }
  if (row.type !== LevelKind.reincarnation) return false;
  if (zslevel >= row.param) return true;
  const help = () => openWindow(GConst.WINDOW_ZHUANSHENG);
  return refuse({ text: '您的转生等级不足，请提升后再来', help }, showsMessage, opensHelp);
}

const CARD_NAMES: Record<number, string> = { 1: '钻石特权', 2: '至尊特权' };

/** Name of the money or privilege card that a map costs. */
export function getConDesc(map: number): string {
  const row = ConfigData.ins().EnterMapLimit[map];
  if (row?.limitType2 === CARD) return CARD_NAMES[row.limitValue2] ?? '';
  return row?.limitType2 === GOLD ? '金币' : '元宝';
}
