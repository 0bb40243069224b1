import { rowsOf } from './features';
import { type Opening, opens } from './openingRows';
import type { Activity } from './rows';
import { tableWithDefaults } from './table';

const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6];
/** The window with the calendar of the day. */
const CALENDAR = 605;

/** The activities of all features. */
export const activities: readonly Activity[] = rowsOf('activities');

/** The key of the opening rule for activities that ask for a level. */
const keyOf = (level = 1) => CALENDAR * 1000 + level;

/** The opening rules of the activities. Activities that ask for the same level share a rule. */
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
