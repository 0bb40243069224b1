import type { Client } from '../../base/Client';
import { recordOf } from '../../base/roles';
import { Kind } from '../../base/things';
import type { Game } from '../../world/Game';
import { absent } from '../absent';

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

/** Members whom nobody meets. */
const AWAY = absent.map(({ id, name, level, job, sex: gender, lastSeen: states }, i) => ({
  ...{ id, name, level, job, gender, states, battle: level * POWER, vip_level: i % 3, fly_level: 0 },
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
