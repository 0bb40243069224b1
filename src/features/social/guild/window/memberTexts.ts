import { GConst } from '../../../../core/GConst';
import { ZelLang } from '../../../../core/texts/ZelLang';
import { escapeMarkup } from '../../../../toolkit';

const VIP_COLOUR = '#00B600';
// Lengths of time in seconds.
const MINUTE = 60;
const HOUR = 3600;
const DAY = 86_400;
const WEEK = 604_800;
/** After this number of levels, the guild gets the next better crest. */
const LEVELS_PER_CREST = 4;
const LAST_CREST = 2;

/** Index of the crest that a guild of this level has: bronze, silver or gold. */
export const crestOf = (level: number): number =>
  Math.min(Math.floor(Math.max(level - 1, 0) / LEVELS_PER_CREST), LAST_CREST);

/** A player's name with his VIP level, if he has one, as rich text. */
export function vipName(name: string, vip: number): string {
  const vipText = vip > 0 ? ZelLang.getLang('vip', VIP_COLOUR, vip) : '';
  return `${vipText}${escapeMarkup(name)}`;
}

/** A player's reincarnation level and level. */
export const levelText = ({ fly_level, level }: { fly_level: number; level: number }): string =>
  `${fly_level}转${level}级`;

/** Says how long ago a member was online. `offlineSince` is a Unix second, or 0 if he is online. */
export function presenceText(offlineSince: number): string {
  if (offlineSince === 0) return ZelLang.getLang('factionMember_txt_5');
  const seconds = GConst.MY_LOGIN_INFO.serverTime - offlineSince;
  if (seconds < HOUR) return `${Math.max(Math.floor(seconds / MINUTE), 1)}分钟前离线`;
  if (seconds < DAY) return `${Math.floor(seconds / HOUR)}小时前离线`;
  return seconds < WEEK ? `${Math.floor(seconds / DAY)}天前离线` : '离线大于7天';
}
