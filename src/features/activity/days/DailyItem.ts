import { ColorConst } from '../../../core/ColorConst';
import { ConfigData } from '../../../core/ConfigData';
import { ResUrl } from '../../../core/ResUrl';
import { twoDigits } from '../../../core/texts/times';
import { UI_Button20 } from '../../../gen/Daily';
import { showRewards } from '../../../ui/rewards';
import { type ActivityRow, ActivityState } from './ActivityListItem';

const DAYS: Readonly<Record<number, string>> = { 3: '一三五开启', 4: '二四六开启' };
/** What its rewards are called, by the page that shows it. */
const KINDS = ['', '红包', '装备'];

/** The card of an activity in the list of the day. */
export class DailyItem extends UI_Button20 {
  setData({ id, type, item }: ActivityRow): void {
    const { m_item: face, m_overimg: stamp } = this;
    const { name, awards, starth, startm, endh, endm, state } = item;
    const { pic = '', awards: rewards = [] } = ConfigData.ins().DailyAct[id] ?? {};
    const isOver = state === ActivityState.over;
    const [firstAward] = awards.split('|');
    face.m_view.selectedIndex = state;
    face.m_view2.selectedIndex = Math.max(
      KINDS.findIndex((kind) => kind && firstAward.includes(kind)),
      0,
    );
    face.m_icon.url = ResUrl.getUiImageUrl(pic, 'activity');
    face.m_name.text = name;
    face.m_time.text = `${starth}:${twoDigits(startm)}-${endh}:${twoDigits(endm)}`;
    face.m_time.color = state <= ActivityState.soon ? '#1EDA00' : ColorConst.RED;
    face.m_tips.text = DAYS[type] ?? '';
    showRewards(face.m_reward, rewards);
    face.grayed = isOver;
    stamp.visible = isOver;
  }
}
