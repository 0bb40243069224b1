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

const EXPERIENCE = 1_010_058;
const [GOLD, INGOTS] = [1_019_000, 1_019_095];
const [TURNS, RANKS] = [150, 148];
const RANK_TAB = 2;
const CARD = 26;
const DECORATIONS = [74, 75, 76, 77, 78, 79];
const MEDAL_SLOT = 26;
const [FIRST_ARTIFACT, SYMBOLS] = [21_001, [1, 2, 3, 4]];

/** What a rule says to somebody whom it refuses, and what helps him. */
interface Refusal {
  text?: string;
  /** Opens what helps; a text that comes back takes the place of the other. */
  help?: () => string | undefined;
}

type Rule = (limit: number, row: EnterMapLimitRow) => Refusal | null;

const info = () => RoleModel.ins().info;
const symbolLevel = (place: number) => StuntModel.ins().getStuntLevelById(place) ?? 0;
const isOpen = (system: number) => ViewOpenManager.ins().isOpenByOnlyId(system);

function open(window: number, data: unknown = null): undefined {
  ViewOpenManager.ins().openWindow(window, data);
}

function showItem(item: number): undefined {
  if (item) notices.missingItem(item);
}

function showTurns(): string | undefined {
  if (!isOpen(TURNS)) return '转生功能未开启';
  return open(GConst.WINDOW_ZHUANSHENG);
}

function showRanks(): string | undefined {
  if (!isOpen(RANKS)) return '军衔功能未开启';
  return open(GConst.WINDOW_MODULE_ROLE, [RANK_TAB]);
}

/** Most rules compare one figure of the player. */
const atLeast =
  (figure: () => number, said: (limit: number) => string, help?: Refusal['help']): Rule =>
  (limit) =>
    figure() >= limit ? null : { text: said(limit), help };

const artifact = (place: number, name: string): Rule =>
  atLeast(
    () => ForgeModel.ins().stageOf(FIRST_ARTIFACT + place) ?? 0,
    (limit) => `当前地图需要${name}等级达到${limit}阶进入`,
  );

const symbol = (place: number): Rule =>
  atLeast(
    () => symbolLevel(place),
    (limit) => `当前地图需要四象${place}等级达到${limit}级进入`,
  );

/** The item of that kind and stage; 0 when there is none. */
function getItemId(type: number, subtype: number, advance: number, slot?: number): number {
  const { ItemCfg } = ConfigData.ins();
  const kind = { type, subtype, advance };
  const row = firstBy(ItemCfg, slot === undefined ? kind : { ...kind, inventorytype: slot });
  return row?.entry ?? 0;
}

const worn =
  (slots: readonly number[], subtype: number): Rule =>
  (limit) => {
    const missing = slots.find((slot) => {
      const piece = BagModel.ins()
        .getContainerList(BagModel.ID_EQUIP)
        .find((item) => item?.getLocalInfo?.inventorytype === slot);
      return (piece?.getLocalInfo?.advance ?? 0) < limit;
    });
    if (missing === undefined) return null;
    return { help: () => showItem(getItemId(ItemConst.BIG_TYPE_1, subtype, limit, missing)) };
  };

const holdsItem: Rule = (item) => {
  if (BagModel.ins().getItemCount(item) > 0) return null;
  const row = ConfigData.ins().ItemCfg[item];
  return { text: row ? `当前地图需要凭证 ${row.name1} 方可进入` : '' };
};

/** A card, and for some maps a level or turn besides. */
const holdsCard: Rule = (card, { doubleLimit, limitType2, limitValue2, taskRestrict: text }) => {
  const hasCard = PrivilegeCardModel.ins().getPrivilegeCardFlag(card);
  const showCards = () => open(GConst.WINDOW_MODULE_PRIVILEGECARD);
  if (doubleLimit !== 1) return hasCard ? null : { text, help: showCards };
  const isHighEnough = (limitType2 === 2 ? info().zslevel : info().level) >= limitValue2;
  if (isHighEnough && hasCard) return null;
  if (!isHighEnough && !hasCard) return { text };
  const window = hasCard ? GConst.WINDOW_ZHUANSHENG : GConst.WINDOW_MODULE_PRIVILEGECARD;
  return {
    text,
    help: () => {
      open(window);
      return '';
    },
  };
};

/** The rules of maps by their kind; one that isn't here lets nobody in. */
const RULES: Record<number, Rule> = {
  1: atLeast(
    () => info().level,
    (limit) => `当前地图需要${limit}等级进入`,
    () => showItem(EXPERIENCE),
  ),
  2: atLeast(
    () => info().zslevel,
    (limit) => `当前地图需要${limit}转进入`,
    showTurns,
  ),
  3: atLeast(
    () => info().viplevel,
    (limit) => `当前地图需要vip等级达到${limit}级进入`,
  ),
  4: atLeast(
    () => (info().guildid ? info().factionlevel : -1),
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
    () => SYMBOLS.reduce((sum, place) => sum + symbolLevel(place), 0),
    (limit) => `当前地图需要四象总等级达到${limit}级进入`,
  ),
  21: worn(DECORATIONS, 13),
  22: (limit, { taskRestrict: text }) => ((info().maxattack || 0) >= limit ? null : { text }),
  23: worn([MEDAL_SLOT], 7),
  24: (limit) => (RankLevelManager.ins().level >= limit ? null : { help: showRanks }),
  25: atLeast(
    () => ActivityModel.ins().accurateServiceDay,
    (limit) => `开服${limit}天后才可以进入`,
  ),
  [CARD]: holdsCard,
};

function refuse({ text = '', help }: Refusal, tells: boolean, helps: boolean): false {
  const said = (helps ? help?.() : undefined) ?? text;
  if (tells && said) notices.tip(said);
  return false;
}

/** Whether the player meets the condition of a map. */
export function canTransMap(map: number, tells = false, helps = false): boolean {
  const row = ConfigData.ins().EnterMapLimit[map];
  if (!row?.limitValue) return true;
  const rule = RULES[row.limitType];
  const refusal = rule ? rule(row.limitValue, row) : {};
  return refusal === null || refuse(refusal, tells, helps);
}

/** The prices of maps by their kind: what the player has of it, and what to say when that isn't enough. */
const PRICES: Record<number, { icon: number; has: () => number; text: string; item: number }> = {
  18: { icon: 19_000, has: () => info().ingot, text: '您的元宝不足，请获取后再来', item: INGOTS },
  20: { icon: 19_099, has: () => info().gold, text: '您的金币不足，请获取后再来', item: GOLD },
};
const CARDS: Record<number, string> = {
  1: '需要钻石月卡，请获取后再来',
  2: '需要至尊月卡，请获取后再来',
};

/** The picture of the money that entering a map costs; 0 when it costs none. */
export const moneyIcon = (map: number): number =>
  PRICES[ConfigData.ins().EnterMapLimit[map]?.limitType2]?.icon ?? 0;

/** Whether the player can pay for a map. */
export function canTransMap1(map: number, tells = false, helps = false): boolean {
  const row = ConfigData.ins().EnterMapLimit[map];
  if (!row) return true;
  const { limitType2: kind, limitValue2: price } = row;
  if (kind === CARD && CARDS[price])
    return (
      PrivilegeCardModel.ins().getPrivilegeCardFlag(price) || refuse({ text: CARDS[price] }, tells, helps)
    );
  const money = PRICES[kind];
  if (!money) return false;
  if (money.has() >= price) return true;
  return refuse({ text: money.text, help: () => showItem(money.item) }, tells, helps);
}

/** Whether the player is strong enough for the bosses of a map. */
export function canTransMap2(map: number, tells = false, helps = false): boolean {
  const row = bossMaps().find(({ mapId }) => mapId === map);
  if (!row) return true;
  const { type, param } = row;
  if (type === 1)
    return (
      info().level >= param ||
      refuse({ text: '您的等级不足，请提升后再来', help: () => showItem(EXPERIENCE) }, tells, helps)
    );
  if (type !== 2) return false;
  if (info().zslevel >= param) return true;
  const help = () => open(GConst.WINDOW_ZHUANSHENG);
  return refuse({ text: '您的转生等级不足，请提升后再来', help }, tells, helps);
}

const CARD_NAMES: Record<number, string> = { 1: '钻石特权', 2: '至尊特权' };

/** What entering a map is paid with. */
export function getConDesc(map: number): string {
  const row = ConfigData.ins().EnterMapLimit[map];
  if (row?.limitType2 === CARD) return CARD_NAMES[row.limitValue2] ?? '';
  return row?.limitType2 === 20 ? '金币' : '元宝';
}
