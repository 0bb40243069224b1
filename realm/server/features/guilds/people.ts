import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import { recordOf } from '../../base/roles';
import { Kind } from '../../base/things';
import type { Game } from '../../world/Game';

const DAY = 86_400;
const POWER = 120;

/** Somebody who may be in a guild. */
export interface Person {
  id: number;
  name: string;
  level: number;
  job: number;
  gender: number;
  battle: number;
  vip_level: number;
  fly_level: number;
  /** 0 while he is there, else the second since which he is away. */
  states: number;
  /** Of players who are there. */
  client?: Client;
}

/** Members whom nobody meets, and for how many days they have been away. */
const AWAY = (
  [
    ['燕十七', 52, 1, 1, 4],
    ['苏小楼', 46, 2, 2, 0.1],
    ['沈青书', 61, 3, 1, 1.5],
    ['柳三变', 33, 2, 1, 9],
    ['顾惜朝', 48, 1, 1, 0.01],
  ] as const
).map(([name, level, job, gender, days], i) => ({
  ...{ id: 910_001 + i, name, level, job, gender, battle: level * POWER, vip_level: i % 3, fly_level: 0 },
  states: unixTime() - Math.round(days * DAY),
}));

/** Finds people by their names: those of the town are numbered anew with every start of the realm. */
export class People {
  constructor(private readonly game: Game) {}

  find(name: string): Person | undefined {
    return this.all().get(name);
  }

  /** Everybody by his name. */
  all(): Map<string, Person> {
    const { roles, world } = this.game;
    const people: Person[] = [...AWAY];
    for (const { id, kind, name, level, job = 1, sex = 1, viplevel = 0 } of world.things.values())
      if (kind === Kind.Player)
        people.push({
          ...{ id, name, level, job, gender: sex, battle: level * POWER, vip_level: viplevel },
          ...{ fly_level: 0, states: 0 },
        });
    for (const role of roles.all) {
      const { id, name, level, job, sex: gender } = role;
      const { power, viplevel, zslevel } = recordOf(role);
      const client = this.game.clientOf(id);
      people.push({
        ...{ id, name, level, job, gender, client, battle: Number(power) },
        ...{ vip_level: Number(viplevel) || 0, fly_level: Number(zslevel) || 0 },
        states: client ? 0 : role.seenAt,
      });
    }
    return new Map(people.map((one) => [one.name, one]));
  }
}
