import { ColorConst } from '../../../core/ColorConst';
import { ConfigData } from '../../../core/ConfigData';
import { ResUrl } from '../../../core/ResUrl';
import { twoDigits } from '../../../core/texts/times';
import { UI_Button20 } from '../../../gen/Daily';
import { showRewards } from '../../../ui/rewards';
import { type ActivityRow, ActivityState } from './ActivityListItem';

/** The weekdays of an activity, by its type. */
const WEEKDAY_TEXTS: Readonly<Record<number, string>> = { 3: '一三五开启', 4: '二四六开启' };
/** The special kinds of rewards, by the page of the card that marks them: red bags, and equipment. */
const REWARD_KINDS: readonly (readonly [page: number, text: string])[] = [
  [1, '红包'],
  [2, '装备'],
];

/** The card of an activity in the list of the day. */
export class DailyItem extends UI_Button20 {
  setData({ id, type, item }: ActivityRow): void {
    const { m_item: card, m_overimg: overStamp } = this;
    const { name, awards, starth, startm, endh, endm, state } = item;
    const { pic = '', awards: rewards = [] } = ConfigData.ins().DailyAct[id] ?? {};
    const isOver = state === ActivityState.over;
    card.m_view.selectedIndex = state;
    card.m_view2.selectedIndex = pageOfRewards(awards);
    card.m_icon.url = ResUrl.getUiImageUrl(pic, 'activity');
    card.m_name.text = name;
    card.m_time.text = `${starth}:${twoDigits(startm)}-${endh}:${twoDigits(endm)}`;
    card.m_time.color = state <= ActivityState.soon ? '#1EDA00' : ColorConst.RED;
    card.m_tips.text = WEEKDAY_TEXTS[type] ?? '';
    showRewards(card.m_reward, rewards);
    card.grayed = isOver;
    overStamp.visible = isOver;
  }
}

/** The page for the first reward that the server names; 0 if it isn't special. */
function pageOfRewards(awards: string): number {
  const [firstAward] = awards.split('|');
  const kind = REWARD_KINDS.find(([, text]) => firstAward.includes(text));
  return kind ? kind[0] : 0;
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Button20.URL]: DailyItem;
  }
}
