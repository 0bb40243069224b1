import type { UI_FundBar } from '../../../../gen/Guild';
import { GuildModel } from '../GuildModel';

/** Shows the guild's fund, and how much of it the next level costs. */
export function showFund(bar: UI_FundBar): void {
  const { fund, levelRow } = GuildModel.ins();
  const needed = levelRow?.fund ?? 0;
  bar.max = needed;
  bar.value = Math.min(fund, needed);
  bar.m_title.text = `${fund}/${needed}`;
}
