import { Commands } from '../../../../src/net/Commands';
import { FLAGS, field, hours, spoils } from '../../../content/features/flagFight';
import { arrivals } from '../../../content/tables/world';
import type { Client } from '../../base/Client';
import { minuteOfDay, unixTime } from '../../base/clock';
import { PkMode } from '../../base/pkModes';
import { say } from '../../base/say';
import { Kind, type Place, type Thing } from '../../base/things';
import type { Visit } from '../../world/Copies';
import type { Feature } from '../../world/Game';
import { townsman } from '../../world/inhabitants';
import { giveOrPost } from '../giveOrPost';

const [RED, BLUE] = [1, 2];
/** Ways of fighting: with nobody, and with the other side. */
/** People of the realm on each side; whoever comes makes the red one stronger. */
const SIDES = [
  [RED, 4],
  [BLUE, 5],
] as const;
const MIDDLE = { x: field.x + field.size / 2, y: field.y + field.size / 2 };

/** How the player, who fights for red, hears of the end. */
const [WON, LOST, DRAWN] = [
  '红方占阵更久，您赢得了夺旗演武！',
  '蓝方占阵更久，您输掉了夺旗演武',
  '双方占阵一样久，夺旗演武不分胜负',
];

const minuteOf = (clock: number): number => Math.floor(clock / 100) * 60 + (clock % 100);

/** Seconds until the fight that is held now is over; 0 when none is. */
function secondsLeft(): number {
  const now = minuteOfDay();
  const held = hours.find(([from, to]) => minuteOf(from) <= now && now < minuteOf(to));
  return held ? (minuteOf(held[1]) - now) * 60 - (unixTime() % 60) : 0;
}
const isOnField = ({ x, y }: Pick<Place, 'x' | 'y'>): boolean =>
  x >= field.x && x < field.x + field.size && y >= field.y && y < field.y + field.size;

/** Red and blue fight for a field; the side with more people on it leads. */
export const flagFight: Feature = {
  start(game) {
    /** Seconds by which red has held the field longer. */
    const leads = new Map<Visit, number>();
    const join = (client: Client, flagteam: number): void => {
      if (client.role) client.role.looks.flagteam = flagteam;
      client.setPkMode(flagteam ? PkMode.Sides : PkMode.Peace);
    };
    const fighters = new Map<Visit, Thing[]>();
    const copy = game.copy({
      scene: FLAGS,
      revival: { price: 0, refuge: arrivals[FLAGS] },
      onOpen(visit) {
        visit.endsAt = unixTime() + secondsLeft();
        const people = SIDES.flatMap(([flagteam, count]) =>
          Array.from({ length: count }, (_, i) =>
            visit.add(
              {
                ...townsman(flagteam * 7 + i, { x: MIDDLE.x, y: MIDDLE.y }),
                ...{ home: { ...MIDDLE, reach: 7 }, flagteam, mind: 'wander', hp: 1500 },
                ...{ mount: 0, titleId: 0, viplevel: 0, meritorious: 0 },
              },
              { respawns: true },
            ),
          ),
        );
        fighters.set(visit, people);
        leads.set(visit, 0);
      },
      onLeave(client, visit, how) {
        join(client, 0);
        if (how === 'timeUp') {
          const lead = leads.get(visit) ?? 0;
          say(client, lead > 0 ? WON : lead < 0 ? LOST : DRAWN);
          if (lead > 0) giveOrPost(game, client, spoils, '夺旗奖励');
        }
        leads.delete(visit);
        fighters.delete(visit);
      },
    });
    game.on(Commands.C2591, (client) => {
      if (secondsLeft() === 0 || !client.role || client.role.hp <= 0 || copy.visitOf(client)) return;
      client.role.looks.flagteam = RED;
      copy.enter(client);
      join(client, RED);
    });
    game.on(Commands.C2592, (client) => void copy.leave(client));
    game.every(1000, () => {
      for (const [visit, people] of fighters) {
        const standing = people.filter((one) => one.kind === Kind.Player && one.hp > 0 && isOnField(one));
        const count = (side: number) => standing.filter(({ flagteam }) => flagteam === side).length;
        const guests = [...visit.guests].filter(({ role }) => role && role.hp > 0 && isOnField(role)).length;
        const [red, blue] = [count(RED) + guests, count(BLUE)];
        leads.set(visit, (leads.get(visit) ?? 0) + Math.sign(red - blue));
        for (const client of visit.guests)
          client.sendJson(Commands.C2590, { red_team_num: red, blue_team_num: blue });
      }
    });
  },
};
