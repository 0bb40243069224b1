import { Commands } from '../../../src/net/Commands';
import { BATHING, grounds } from '../../content/features/days';
import { activities } from '../../content/tables/daily';
import type { Activity } from '../../content/tables/rows';
import { arrivals, TOWN } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { minuteOfDay, weekday } from '../base/clock';
import { say } from '../base/say';
import type { Feature } from '../world/Game';
import { keepGrounds } from './activityGrounds';

/** Group and kind of the notices that an activity begins or is over. */
const [GROUP, KIND] = [1, 12];
const [RUNS, OVER] = [1, 3];
/** How an activity can be joined is said in the words of a button. */
const [JOIN, WAIT] = ['参与活动', '等待开启'];
const [SPRING] = grounds[106];
const LIST = 146;
const PIGS = 115;
/** How the client's list marks activities: held every day, on odd or on even weekdays. */
const RowType = { daily: 1, odd: 3, even: 4 } as const;
const SECOND = 1000;

const minutesOf = (hour: number, minute: number) => hour * 60 + minute;
const two = (value: number) => `${value}`.padStart(2, '0');
const routeOf = ({ id, route = id }: Activity) => route;

function runs({ time: [hour, minute, endHour, endMinute], weekdays }: Activity): boolean {
  const now = minuteOfDay();
  const isToday = weekdays?.includes(weekday()) ?? true;
  return isToday && minutesOf(hour, minute) <= now && now < minutesOf(endHour, endMinute);
}

/** Of each route what runs, or else comes next today, or else was last. */
function listOfToday(): Activity[] {
  const now = minuteOfDay();
  const today = activities.filter(({ weekdays }) => weekdays?.includes(weekday()) ?? true);
  return [...new Set(today.map(routeOf))].flatMap((route) => {
    const rounds = today.filter((one) => routeOf(one) === route);
    return (
      rounds.find(({ time: [, , hour, minute] }) => now < minutesOf(hour, minute)) ?? rounds.at(-1) ?? []
    );
  });
}

function rowTypeOf({ weekdays }: Activity): number {
  if (!weekdays) return RowType.daily;
  return weekdays.includes(1) ? RowType.odd : RowType.even;
}

/** A row of the client's list. */
function rowOf(activity: Activity): object {
  const { id, name, time, level = 1, rewards } = activity;
  const [hour, minute, endHour, endMinute] = time;
  const hours = `${hour}:${two(minute)}-${endHour}:${two(endMinute)}`;
  const kind = rewards.some(([item]) => item >= 20_000 && item < 30_000) ? '装备' : '材料';
  const info = [name, hours, `${level}级`, kind, runs(activity) ? JOIN : WAIT].join('#');
  return { id, type: rowTypeOf(activity), openday: 0, endday: 0, info, avater: `${routeOf(activity)}` };
}

/** Opens and closes what the calendar holds, and tells about it. */
export const calendar: Feature = {
  fields: () => ({ peerless: { floor: 0, kills: 0, best: 0 } }),
  // Nobody bathes in armour.
  looks: ({ sceneid, sex }) =>
    sceneid === SPRING ? { clothtid: BATHING[sex - 1], swordid: 0, shieldid: 0, mount: 0 } : {},

  start(game) {
    const { world } = game;
    const running = new Set<Activity>();
    const ground = keepGrounds(game);
    const goTo = (client: Client, scene: number) =>
      world.transfer(client, scene, arrivals[scene].x, arrivals[scene].y);
    const tell = (activity: Activity, state: number) =>
      game.tellAll(Commands.C2410, (bytes) =>
        bytes
          .writeUint8(GROUP)
          .writeUint8(KIND)
          .writeUint8(routeOf(activity))
          .writeUint8(state)
          .writeUint32(0),
      );
    const end = (activity: Activity) => {
      running.delete(activity);
      const scenes = grounds[routeOf(activity)] ?? [];
      ground.close(scenes);
      for (const { id, sceneid } of [...game.players()]) {
        const client = scenes.includes(sceneid) && game.clientOf(id);
        if (client) goTo(client, TOWN);
      }
      tell(activity, OVER);
    };
    const begin = (activity: Activity) => {
      running.add(activity);
      ground.open(grounds[routeOf(activity)] ?? []);
      tell(activity, RUNS);
    };
    game.every(SECOND, () => {
      for (const activity of running) if (!runs(activity)) end(activity);
      for (const activity of activities) if (!running.has(activity) && runs(activity)) begin(activity);
    });
    // Who comes back after it was over.
    game.when('enterMap', (client) => {
      if (client.role && ground.isClosed(client.role.sceneid)) goTo(client, TOWN);
    });
    game.answerSigned(LIST, 1, (client, _role, part) => {
      if (part === '1') for (const activity of listOfToday()) client.sendSigned(LIST, 1, rowOf(activity));
    });
    // Leads to the red bags, which fall in the town, or to the pigs.
    game.answerSigned(18, 2, (client, _role, text) => {
      if (text === '1') {
        goTo(client, TOWN);
        return;
      }
      const [scene] = grounds[text === '2' ? PIGS : 0] ?? [];
      if (scene && ground.isClosed(scene)) say(client, '活动尚未开始！');
      else if (scene) goTo(client, scene);
    });
  },
};
