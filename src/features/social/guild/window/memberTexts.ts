import { GConst } from '../../../../core/GConst';
import { ZelLang } from '../../../../core/texts/ZelLang';
import { escapeMarkup } from '../../../../toolkit';

const VIP = '#00B600';
const [MINUTE, HOUR, DAY, WEEK] = [60, 3600, 86_400, 604_800];
/** So many levels of guilds look alike. */
const BAND = 4;
const LAST_BAND = 2;

/** How a guild of that level looks. */
export const crestOf = (level: number): number =>
  Math.min(Math.floor(Math.max(level - 1, 0) / BAND), LAST_BAND);

/** A name with what its owner has paid for, as rich text. */
export function vipName(name: string, vip: number): string {
  return `${vip > 0 ? ZelLang.getLang('vip', VIP, vip) : ''}${escapeMarkup(name)}`;
}

export const levelText = ({ fly_level, level }: { fly_level: number; level: number }): string =>
  `${fly_level}转${level}级`;

/** Since when somebody is away, in seconds; 0 for who is here. */
export function presenceText(since: number): string {
  if (since === 0) return ZelLang.getLang('factionMember_txt_5');
  const away = GConst.MY_LOGIN_INFO.serverTime - since;
  if (away < HOUR) return `${Math.max(Math.floor(away / MINUTE), 1)}分钟前离线`;
  if (away < DAY) return `${Math.floor(away / HOUR)}小时前离线`;
  return away < WEEK ? `${Math.floor(away / DAY)}天前离线` : '离线大于7天';
}
