import { ConfigData } from '../../../core/ConfigData';
import { notices } from '../../../core/notices';
import { HtmlText } from '../../../core/texts/HtmlText';
import { Lang } from '../../../core/texts/Lang';
import { ZelLang } from '../../../core/texts/ZelLang';
import { escapeMarkup } from '../../../toolkit';
import type { TreasureLog } from './records';

/** Shows the reason why the server or the client refuses something. Its text is in one of two tables. */
export function showRefusal(key: string): void {
  const text = ZelLang.getLang(key) || Lang.get(key);
  if (text) notices.tip(text);
}

/** The text of a log of won items. The log of the player's own items doesn't repeat his name. */
export function logText(records: readonly TreasureLog[], isOwn: boolean): string {
  const lines = records.map(({ name, itemId, num }) => {
    const { name1 = '', field4 = '' } = ConfigData.ins().ItemCfg[itemId] ?? {};
    const item = HtmlText.createColor(`${name1}*${num}`, field4);
    return isOwn ? Lang.get('record_tips2', item) : Lang.get('record_tips1', escapeMarkup(name), item);
  });
  return lines.map((line) => `${line}<br/>`).join('');
}
