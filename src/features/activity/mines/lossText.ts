import { ConfigData } from '../../../core/ConfigData';
import { HtmlText } from '../../../core/texts/HtmlText';
import type { Reward } from '../../../model/item/SItem';

/** The first of the robbed items as a rich text, such as [金币]*500; '' for none. */
export function lossText([first]: readonly Reward[] = []): string {
  const row = ConfigData.ins().ItemCfg[first?.[0] ?? 0];
  return row ? `${HtmlText.createColor(`[${row.name1}]`, row.field4)}*${first[1]}` : '';
}
