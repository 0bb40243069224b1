import { rowsOf } from './features';
import { type Opening, opens } from './openingRows';
import type { Activity } from './rows';
import { tableWithDefaults } from './table';

const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6];
const CALENDAR = 605;

/** The calendar, as all features fill it. */
export const activities: readonly Activity[] = rowsOf('activities');

const keyOf = (level = 1) => CALENDAR * 1000 + level;

/** Activities name the rule that opens them; one for each level serves them all. */
export const activityOpenings: readonly Opening[] = [
  ...new Set(activities.map(({ level = 1 }) => level)),
].map((level) => ({ ...opens(CALENDAR, '每日活动', level, 100 + level), key: keyOf(level) }));

export const dailyTables = {
  DailyAct: tableWithDefaults(
    {
      id: 0,
      name: '',
      des: '',
      preDes: '',
      awards: [],
      pic: '',
      Days: 1,
      cycle: EVERY_DAY,
      time: [],
      gongneng: 0,
      mapid: 0,
      xy: [],
    },
    activities.map(({ id, name, text, notice, rewards, pic, weekdays, time, level, scene, cell }) => ({
      id,
      name,
      des: text,
      preDes: notice,
      awards: rewards,
      pic,
      cycle: weekdays ?? EVERY_DAY,
      time,
      gongneng: keyOf(level),
      mapid: scene ?? 0,
      xy: cell ?? [],
    })),
  ),
};
