import type { Client } from '../../base/Client';
import type { Role } from '../../base/records';
import { recordOf } from '../../base/roles';
import { Kind } from '../../base/things';
import type { Game } from '../../world/Game';
import { absent } from '../absent';

/** The power of a computer player for each of his levels. */
const POWER_BY_LEVEL = 120;

/** A player or computer player who may be in a guild. The names of the fields are those that the client reads. */
export interface Person {
  id: number;
  name: string;
  level: number;
  job: number;
  gender: number;
  /** Power. */
  battle: number;
  vip_level: number;
  /** Reincarnation level. */
  fly_level: number;
  /** 0 for a person who is online, otherwise the second at which he left. */
  states: number;
  /** The connection; `undefined` for computer players, and for players who are offline. */
  client?: Client;
}

/** Computer players who are never online. */
const ABSENT = absent.map(({ id, name, level, job, sex: gender, lastSeen: states }, i) => ({
  id,
  name,
  level,
  job,
  gender,
  states,
  battle: level * POWER_BY_LEVEL,
  vip_level: i % 3,
  fly_level: 0,
}));

/** Finds people by their names. Guilds keep names, because computer players get new ids when the server starts. */
export class People {
  constructor(private readonly game: Game) {}

  find(name: string): Person | undefined {
    return this.all().get(name);
  }

  /** People with one of these ids. */
  withIds(ids: readonly number[]): Person[] {
    return [...this.all().values()].filter(({ id }) => ids.includes(id));
  }

  /** All players and computer players, by name. */
  all(): Map<string, Person> {
    const people: Person[] = [...ABSENT];
    for (const { id, kind, name, level, job = 1, sex = 1, viplevel = 0 } of this.game.world.things.values()) {
      if (kind === Kind.Player) {
        people.push({
          id,
          name,
          level,
          job,
          gender: sex,
          battle: level * POWER_BY_LEVEL,
          vip_level: viplevel,
          fly_level: 0,
          states: 0,
        });
      }
    }
    for (const role of this.game.roles.all) people.push(this.describe(role));
    return new Map(people.map((person) => [person.name, person]));
  }

  private describe(role: Role): Person {
    const { id, name, level, job, sex: gender } = role;
    const { power, viplevel, zslevel } = recordOf(role);
    const client = this.game.clientOf(id);
    return {
      id,
      name,
      level,
      job,
      gender,
      client,
      battle: Number(power),
      vip_level: Number(viplevel) || 0,
      fly_level: Number(zslevel) || 0,
      states: client ? 0 : role.seenAt,
    };
  }
}
