import { Commands } from '../../../src/net/Commands';
import { BATHING, grounds } from '../../content/features/days';
import { LOOT_AND_SIEGE, RED_BAGS_PAGE } from '../../content/features/siege';
import { activities } from '../../content/tables/daily';
import type { Activity } from '../../content/tables/rows';
import { arrivals, TOWN } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { minuteOfDay, weekday } from '../base/clock';
import { openWindow } from '../base/openWindow';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { Feature, Game } from '../world/Game';
import { ActivityGrounds } from './activityGrounds';

/** Numbers in the message `C2410` that mark it as news about an activity. */
const News = { group: 1, kind: 12 } as const;
/** What the news says about the activity. */
const ActivityState = { begun: 1, over: 3 } as const;

/** Text of the button beside an activity in the client's list, while the activity runs. */
const JOIN = '参与活动';
/** Text of the button beside an activity that isn't running. */
const WAIT = '等待开启';
/** Text in the client's list for activities that give equipment. */
const EQUIPMENT_LOOT = '装备';
/** Text for all other activities: materials. */
const MATERIAL_LOOT = '材料';

const [SPRING] = grounds[106];
const [PASTURE] = grounds[115];
/** Type and sub-type of the signed request for the list. */
const LIST = { type: 146, sub: 1 };
/** Type and sub-type of the signed request to be led to an activity. */
const LEAD = { type: 18, sub: 2 };
/** The days of an activity, as the client's list numbers them: every day, odd weekdays or even ones. */
const RowType = { daily: 1, odd: 3, even: 4 } as const;
const SECOND = 1000;

const minutesOf = (hour: number, minute: number) => hour * 60 + minute;
const twoDigits = (value: number) => `${value}`.padStart(2, '0');
/** The number that all rounds of the same activity have in common. */
const routeOf = ({ id, route = id }: Activity) => route;
const isToday = ({ weekdays }: Activity) => weekdays?.includes(weekday()) ?? true;
const isEquipment = (itemId: number) => itemId >= 20_000 && itemId < 30_000;

function isRunning(activity: Activity): boolean {
  const now = minuteOfDay();
  const [hour, minute, endHour, endMinute] = activity.time;
  return isToday(activity) && minutesOf(hour, minute) <= now && now < minutesOf(endHour, endMinute);
}

/** For each activity of today, the round that is running or comes next. If all rounds are over, the last one. */
function listOfToday(): Activity[] {
  const now = minuteOfDay();
  const isOver = ({ time: [, , endHour, endMinute] }: Activity) => now >= minutesOf(endHour, endMinute);
  const today = activities.filter(isToday);
  const routes = [...new Set(today.map(routeOf))];
  return routes.flatMap((route) => {
    const rounds = today.filter((one) => routeOf(one) === route);
    return rounds.find((one) => !isOver(one)) ?? rounds.slice(-1);
  });
}

function rowTypeOf({ weekdays }: Activity): number {
  if (!weekdays) return RowType.daily;
  return weekdays.includes(1) ? RowType.odd : RowType.even;
}

/** Converts an activity into a row of the client's list. */
function toRow(activity: Activity): object {
  const { id, name, time, level = 1, rewards } = activity;
  const [hour, minute, endHour, endMinute] = time;
  const hours = `${hour}:${twoDigits(minute)}-${endHour}:${twoDigits(endMinute)}`;
  const loot = rewards.some(([item]) => isEquipment(item)) ? EQUIPMENT_LOOT : MATERIAL_LOOT;
  const info = [name, hours, `${level}级`, loot, isRunning(activity) ? JOIN : WAIT].join('#');
  return { id, type: rowTypeOf(activity), openday: 0, endday: 0, info, avater: `${routeOf(activity)}` };
}

/** Begins and ends the activities of the day. */
class ActivityCalendar {
  private readonly running = new Set<Activity>();
  private readonly maps: ActivityGrounds;

  constructor(private readonly game: Game) {
    this.maps = new ActivityGrounds(game);
  }

  /** Runs every second. */
  update(): void {
    for (const activity of this.running) {
      if (!isRunning(activity)) this.end(activity);
    }
    for (const activity of activities) {
      if (!this.running.has(activity) && isRunning(activity)) this.begin(activity);
    }
  }

  /** Sends a player to the town if his map is closed. He was offline there when the activity ended. */
  leaveClosedMap(client: Client): void {
    if (client.role && this.maps.isClosed(client.role.sceneid)) this.moveTo(client, TOWN);
  }

  /** Leads a player to what he has chosen: '1' the page on which he opens his red bag, '2' the pigs. */
  lead(client: Client, choice: string): void {
    if (choice === '1') openWindow(client, LOOT_AND_SIEGE, ...RED_BAGS_PAGE);
    else if (choice === '2') this.leadToPasture(client);
  }

  private leadToPasture(client: Client): void {
    if (this.maps.isClosed(PASTURE)) say(client, '活动尚未开始！');
    else this.moveTo(client, PASTURE);
  }

  private begin(activity: Activity): void {
    this.running.add(activity);
    this.maps.open(grounds[routeOf(activity)] ?? []);
    this.announce(activity, ActivityState.begun);
  }

  private end(activity: Activity): void {
    this.running.delete(activity);
    const scenes = grounds[routeOf(activity)] ?? [];
    this.maps.close(scenes);
    for (const { id, sceneid } of [...this.game.players()]) {
      const client = this.game.clientOf(id);
      if (client && scenes.includes(sceneid)) this.moveTo(client, TOWN);
    }
    this.announce(activity, ActivityState.over);
  }

  private moveTo(client: Client, scene: number): void {
    const { x, y } = arrivals[scene];
    this.game.world.transfer(client, scene, x, y);
  }

  private announce(activity: Activity, state: number): void {
    this.game.tellAll(Commands.C2410, (bytes) => {
      bytes.writeUint8(News.group).writeUint8(News.kind);
      bytes.writeUint8(routeOf(activity)).writeUint8(state).writeUint32(0);
    });
  }
}

/** Sends one row after the other: the client adds each to its list. */
function sendList(client: Client, _role: Role, part: string): void {
  if (part !== '1') return;
  for (const activity of listOfToday()) client.sendSigned(LIST.type, LIST.sub, toRow(activity));
}

/** The activities that are held at fixed times of the day. */
export const calendar: Feature = {
  fields: () => ({ peerless: { floor: 0, kills: 0, best: 0 } }),
  // In the hot spring, players wear bathing clothes.
  looks: ({ sceneid, sex }) =>
    sceneid === SPRING ? { clothtid: BATHING[sex - 1], swordid: 0, shieldid: 0, mount: 0 } : {},

  start(game) {
    const activityCalendar = new ActivityCalendar(game);
    game.every(SECOND, () => activityCalendar.update());
    game.when('enterMap', (client) => activityCalendar.leaveClosedMap(client));
    game.answerSigned(LIST.type, LIST.sub, sendList);
    game.answerSigned(LEAD.type, LEAD.sub, (client, _role, choice) => activityCalendar.lead(client, choice));
  },
};
