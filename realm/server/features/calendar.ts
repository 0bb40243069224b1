import { Commands } from '../../../src/net/Commands';
import { grounds, herds } from '../../content/features/days';
import { type Activity, activities } from '../../content/tables/daily';
import { arrivals, TOWN } from '../../content/tables/world';
import { clockOfDay, weekday } from '../base/clock';
import { monster, type Thing } from '../base/things';
import type { Feature } from '../world/Game';

/** Group and kind of the notices that an activity begins or is over. */
const [GROUP, KIND] = [1, 12];
const [RUNS, OVER] = [1, 3];
/** How an activity can be joined is said in the words of a button. */
const [JOIN, WAIT] = ['参与活动', '等待开启'];
const LIST = 146;
const PIGS = 115;
const SECOND = 1000;

const minutesOf = (hour: number, minute: number) => hour * 60 + minute;
const two = (value: number) => `${value}`.padStart(2, '0');
const routeOf = ({ id, route = id }: Activity) => route;

function runs({ time: [hour, minute, endHour, endMinute], weekdays }: Activity): boolean {
  const now = clockOfDay();
  const isToday = weekdays?.includes(weekday()) ?? true;
  return isToday && minutesOf(hour, minute) <= now && now < minutesOf(endHour, endMinute);
}

/** Of each route what runs, or else comes next today, or else was last. */
function listOfToday(): Activity[] {
  const now = clockOfDay();
  const today = activities.filter(({ weekdays }) => weekdays?.includes(weekday()) ?? true);
  return [...new Set(today.map(routeOf))].flatMap((route) => {
    const rounds = today.filter((one) => routeOf(one) === route);
    return (
      rounds.find(({ time: [, , hour, minute] }) => now < minutesOf(hour, minute)) ?? rounds.at(-1) ?? []
    );
  });
}

/** Opens and closes what the calendar holds, and tells about it. */
export const calendar: Feature = {
  start(game) {
    const { world } = game;
    const running = new Set<Activity>();
    const things = new Map<Activity, Thing[]>();
    const scenesOf = (activity: Activity) => grounds[routeOf(activity)] ?? [];
    for (const scene of Object.values(grounds).flat()) world.closed.add(scene);

    const tell = ({ id }: Activity, state: number) =>
      game.tellAll(Commands.C2410, (bytes) =>
        bytes.writeUint8(GROUP).writeUint8(KIND).writeUint8(id).writeUint8(state).writeUint32(0),
      );
    const begin = (activity: Activity) => {
      running.add(activity);
      const come = scenesOf(activity).flatMap((scene) => {
        world.closed.delete(scene);
        const home = { ...arrivals[scene], reach: 24 };
        return (herds[scene] ?? []).flatMap(([creature, count]) =>
          Array.from({ length: count }, () => world.add(monster(creature, scene, home))),
        );
      });
      things.set(activity, come);
      tell(activity, RUNS);
    };
    const end = (activity: Activity) => {
      running.delete(activity);
      for (const thing of things.get(activity) ?? []) world.remove(thing);
      things.delete(activity);
      const scenes = scenesOf(activity);
      for (const scene of scenes) world.closed.add(scene);
      for (const { id, sceneid } of [...game.players()]) {
        const client = scenes.includes(sceneid) && game.clientOf(id);
        if (client) world.transfer(client, TOWN, arrivals[TOWN].x, arrivals[TOWN].y);
      }
      tell(activity, OVER);
    };
    game.every(SECOND, () => {
      for (const activity of running) if (!runs(activity)) end(activity);
      for (const activity of activities) if (!running.has(activity) && runs(activity)) begin(activity);
    });
    // Who comes back after it was over.
    game.when('enter', (client) => {
      if (client.role && world.closed.has(client.role.sceneid))
        world.transfer(client, TOWN, arrivals[TOWN].x, arrivals[TOWN].y);
    });

    // Leads to the pigs without a way of one's own.
    game.signed(18, 2, (client, _role, text) => {
      const [scene] = grounds[text === '2' ? PIGS : 0] ?? [];
      if (scene && !world.closed.has(scene))
        world.transfer(client, scene, arrivals[scene].x, arrivals[scene].y);
    });
    game.signed(LIST, 1, (client, _role, part) => {
      if (part !== '1') return;
      for (const activity of listOfToday()) {
        const { id, name, time, level = 1, rewards } = activity;
        const [hour, minute, endHour, endMinute] = time;
        const hours = `${hour}:${two(minute)}-${endHour}:${two(endMinute)}`;
        const kind = rewards.some(([item]) => item >= 20_000 && item < 30_000) ? '装备' : '材料';
        const info = [name, hours, `${level}级`, kind, runs(activity) ? JOIN : WAIT].join('#');
        client.sendSigned(LIST, 1, {
          ...{ id, type: 1, openday: 0, endday: 0, info, avater: `${routeOf(activity)}` },
        });
      }
    });
  },
};
