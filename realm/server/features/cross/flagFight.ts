import { Commands } from '../../../../src/net/Commands';
import { FLAGS, field, hours, spoils } from '../../../content/features/flagFight';
import { arrivals } from '../../../content/tables/world';
import type { Client } from '../../base/Client';
import { minuteOfDay, unixTime } from '../../base/clock';
import { PkMode } from '../../base/pkModes';
import { say } from '../../base/say';
import type { Place, Thing } from '../../base/things';
import type { Copy, LeaveReason, Visit } from '../../world/Copies';
import type { Feature, Game } from '../../world/Game';
import { townsman } from '../../world/inhabitants';
import { giveOrPost } from '../giveOrPost';

/** The sides, as the client numbers them. The player fights for red. */
const Side = { none: 0, red: 1, blue: 2 } as const;
/** Number of computer players on each side. With the player, both are equally strong. */
const TEAMS = [
  [Side.red, 4],
  [Side.blue, 5],
] as const;
const MIDDLE = { x: field.x + field.size / 2, y: field.y + field.size / 2 };

const WON = '红方占阵更久，您赢得了夺旗演武！';
const LOST = '蓝方占阵更久，您输掉了夺旗演武';
const DRAWN = '双方占阵一样久，夺旗演武不分胜负';

/** The state of one player's fight for the flags. */
interface Fight {
  computerPlayers: Thing[];
  /** Seconds for which red has had more fighters on the field, minus those for which blue had more. */
  lead: number;
}

/** Converts a time of day such as 1210 for 12:10 into minutes since midnight. */
const toMinutes = (time: number): number => Math.floor(time / 100) * 60 + (time % 100);

/** Seconds until the end of the fights that are held now; 0 when none are held. */
function secondsLeft(): number {
  const now = minuteOfDay();
  const period = hours.find(([from, to]) => toMinutes(from) <= now && now < toMinutes(to));
  if (!period) return 0;
  const [, end] = period;
  return (toMinutes(end) - now) * 60 - (unixTime() % 60);
}

const isOnField = ({ x, y }: Pick<Place, 'x' | 'y'>): boolean =>
  x >= field.x && x < field.x + field.size && y >= field.y && y < field.y + field.size;

function setSide(client: Client, side: number): void {
  if (client.role) client.role.looks.flagteam = side;
  if (side === Side.none) client.restorePkMode(PkMode.Sides);
  else client.imposePkMode(PkMode.Sides);
}

/** The fights for the flags. Each player has a copy of the field to himself, with computer players on both sides. */
class FlagFights {
  private readonly copy: Copy;
  private readonly fights = new Map<Visit, Fight>();

  constructor(private readonly game: Game) {
    this.copy = game.copy({
      scene: FLAGS,
      revival: { price: 0, refuge: arrivals[FLAGS] },
      onOpen: (visit) => this.begin(visit),
      onLeave: (client, visit, reason) => this.onLeave(client, visit, reason),
    });
  }

  enter(client: Client): void {
    const { role } = client;
    if (secondsLeft() === 0) say(client, '活动尚未开始！');
    if (secondsLeft() === 0 || !role || role.hp <= 0 || this.copy.visitOf(client)) return;
    this.copy.enter(client);
    setSide(client, Side.red);
  }

  leave(client: Client): void {
    this.copy.leave(client);
  }

  /** Runs every second. */
  update(): void {
    for (const [visit, fight] of this.fights) this.countFighters(visit, fight);
  }

  private begin(visit: Visit): void {
    visit.endsAt = unixTime() + secondsLeft();
    const computerPlayers = TEAMS.flatMap(([side, count]) =>
      Array.from({ length: count }, (_, i) => this.addComputerPlayer(visit, side, i)),
    );
    this.fights.set(visit, { computerPlayers, lead: 0 });
  }

  private addComputerPlayer(visit: Visit, side: number, i: number): Thing {
    const person = townsman(side * 7 + i, MIDDLE);
    return visit.add(
      {
        ...person,
        mount: 0,
        titleId: 0,
        viplevel: 0,
        meritorious: 0,
        home: { ...MIDDLE, reach: 7 },
        flagteam: side,
        mind: 'wander',
        hp: 1500,
      },
      { respawns: true },
    );
  }

  /** Counts the fighters of both sides on the field, gives the larger side a point, and tells the players. */
  private countFighters(visit: Visit, fight: Fight): void {
    const standing = fight.computerPlayers.filter((one) => one.hp > 0 && isOnField(one));
    const players = [...visit.guests].filter(({ role }) => role && role.hp > 0 && isOnField(role));
    const red = standing.filter(({ flagteam }) => flagteam === Side.red).length + players.length;
    const blue = standing.filter(({ flagteam }) => flagteam === Side.blue).length;
    fight.lead += Math.sign(red - blue);
    for (const client of visit.guests)
      client.sendJson(Commands.C2590, { red_team_num: red, blue_team_num: blue });
  }

  private onLeave(client: Client, visit: Visit, reason: LeaveReason): void {
    setSide(client, Side.none);
    if (reason === 'timeUp') this.announceResult(client, this.fights.get(visit)?.lead ?? 0);
    this.fights.delete(visit);
  }

  private announceResult(client: Client, lead: number): void {
    if (lead === 0) say(client, DRAWN);
    else say(client, lead > 0 ? WON : LOST);
    if (lead > 0) giveOrPost(this.game, client, spoils, '夺旗奖励');
  }
}

/** At certain hours, red and blue fight for a field. The side wins that has had more fighters there for a longer time. */
export const flagFight: Feature = {
  start(game) {
    const fights = new FlagFights(game);
    game.on(Commands.C2591, (client) => fights.enter(client));
    game.on(Commands.C2592, (client) => fights.leave(client));
    game.every(1000, () => fights.update());
  },
};
