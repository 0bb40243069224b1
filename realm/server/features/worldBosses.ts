import { Commands } from '../../../src/net/Commands';
import {
  worldBosses as lords,
  WORLD_ENTRIES,
  WORLD_REVIVAL,
  WORLD_TOKEN,
} from '../../content/features/bosses';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { say } from '../base/say';
import { monster, type Thing } from '../base/things';
import type { Visit } from '../world/Copies';
import type { Feature } from '../world/Game';
import { townsman } from '../world/inhabitants';
import { giveOrPost } from './giveOrPost';

declare module '../base/records' {
  interface Role {
    /** Entries of today: how many are used, and when and how often one comes back. */
    worldBoss: { used: number; recoverAt: number; recovers: number };
  }
}

type Lord = (typeof lords)[number];

/** One boss, from its coming to its fall. */
interface Fight {
  lord: Lord;
  visit: Visit;
  boss: Thing;
  fighters: Thing[];
  /** Whom those support who came to help, by their own number. */
  sides: Map<number, number>;
}

const [RECOVERS, RECOVER_SECONDS] = [5, 300];
const MIDDLE = { x: 25, y: 30, reach: 3 };
/** Who else fights there. */
const FIGHTERS = [13, 21, 26];
/** They let the player strike first. */
const WAIT_SECONDS = 8;
const [RETURNS_SECONDS, LOOK_ROUND_SECONDS] = [120, 25];
const [HELPER, HELPER_COMES_MS] = [16, 4000];
const [OWNER, FIGHTER, SUPPORTER] = [0, 1, 2];
const Entry = { free: 0, level: 1, turn: 2, dead: 3, used: 4, inside: 5 } as const;
const Help = { goes: 0, busy: 1, level: 4, turn: 5, gone: 6, dead: 7 } as const;
const End = { owner: 0, other: 1, helper: 2 } as const;
/** A member of every guild who never tires of calling for help. */
const CALLER = { id: 920_001, name: '顾长川', level: 46, job: 1, lord: lords[0] };

/** Bosses whom all fight together, and of whom one is the owner. */
export const worldBosses: Feature = {
  daily: () => ({ worldBoss: { used: 0, recoverAt: 0, recovers: RECOVERS } }),

  start(game) {
    const { world } = game;
    const fights = new Map<Lord, Fight>();
    const returns = new Map<Lord, number>();
    const calls = new Map<number, Lord>();
    const fightOf = (client: Client) => [...fights.values()].find(({ visit }) => visit.guests.has(client));
    const isDead = (lord: Lord) => (returns.get(lord) ?? 0) > unixTime();

    // Entries

    const recover = ({ worldBoss: entries }: Role): void => {
      while (entries.recoverAt && entries.recoverAt <= unixTime()) {
        entries.used--;
        entries.recovers--;
        const goesOn = entries.used > 0 && entries.recovers > 0;
        entries.recoverAt = goesOn ? entries.recoverAt + RECOVER_SECONDS : 0;
      }
    };
    const tellEntries = (client: Client, role: Role): void => {
      recover(role);
      const { used, recoverAt, recovers } = role.worldBoss;
      client.sendJson(Commands.C2701, { enter_num: used, recover_time: recoverAt, recover_num: recovers });
    };
    const tellReturns = (client: Client): void =>
      client.send(Commands.C2702, (bytes) => {
        bytes.writeInt32(lords.length);
        for (const lord of lords) bytes.writeInt32(lord.scene).writeInt32(returns.get(lord) ?? 0);
      });

    // Who is there

    const tellPeople = ({ visit, boss, fighters, sides }: Fight): void => {
      const stateOf = (id: number) => (boss.belongId === id ? OWNER : sides.has(id) ? SUPPORTER : FIGHTER);
      const people = [
        ...[...visit.guests].flatMap(({ role }) => role ?? []),
        ...fighters.filter(({ hp }) => hp > 0),
      ];
      for (const client of visit.guests)
        client.send(Commands.C2708, (bytes) => {
          bytes.writeInt32(people.length);
          for (const { id, level = 1, job = 1, name } of people)
            bytes
              .writeInt32(id)
              .writeInt32(stateOf(id))
              .writeInt32(level)
              .writeInt32(job)
              .writeUTFString(name)
              .writeInt32(sides.get(id) ?? id);
        });
    };
    const own = (fight: Fight, id: number): void => {
      const { boss } = fight;
      const name = world.clientOf(id)?.role?.name ?? world.things.get(id)?.name ?? '';
      boss.belongId = id;
      world.tellViewers(boss.id, Commands.C1603, (bytes) => bytes.writeUint32(boss.id).writeUTFString(name));
      tellPeople(fight);
    };

    // The fight

    const addFighter = (fight: Fight, number: number): Thing => {
      const one = { ...townsman(number, MIDDLE), mount: 0, mind: 'adventure' as const };
      const fighter = fight.visit.add({ ...one, level: 24, hp: 2600 }, { respawns: true });
      fight.fighters.push(fighter);
      return fighter;
    };
    const begin = (lord: Lord, visit: Visit): Fight => {
      const boss = visit.add(monster(lord.creature, lord.scene, MIDDLE));
      const fight: Fight = { lord, visit, boss, fighters: [], sides: new Map() };
      fights.set(lord, fight);
      for (const number of FIGHTERS) addFighter(fight, number);
      return fight;
    };
    const end = ({ lord, visit, boss, sides }: Fight): void => {
      fights.delete(lord);
      returns.set(lord, unixTime() + RETURNS_SECONDS);
      visit.endsAt = unixTime() + LOOK_ROUND_SECONDS;
      for (const client of visit.guests) {
        const id = client.role?.id ?? 0;
        const how = sides.has(id) ? End.helper : boss.belongId === id ? End.owner : End.other;
        const rewards = how === End.owner ? lord.forOwner : how === End.other ? lord.forOthers : [];
        giveOrPost(game, client, rewards);
        client.send(Commands.C2699, (bytes) => {
          bytes.writeInt32(rewards.length);
          for (const [item, num] of rewards) bytes.writeInt32(item).writeInt32(num);
        });
        client.send(Commands.C2703, (bytes) => bytes.writeInt32(lord.scene).writeInt32(how));
        if (how === End.owner) world.events.emit('deed', client, 'ownBoss');
      }
      for (const role of game.players()) {
        const client = game.clientOf(role.id);
        if (client) tellReturns(client);
      }
      if (lord.turn === 0) return;
      const news = `${game.combat.nameOf(boss.belongId ?? 0)}在${lord.hall}击败了${boss.name}！`;
      game.tellAll(Commands.C1766, (bytes) => bytes.writeUTFString(news));
    };
    game.when('hurt', (target, lost, by) => {
      const fight = [...fights.values()].find(
        ({ boss, fighters }) => boss === target || fighters.includes(target),
      );
      if (!fight) return;
      const falls = lost >= target.hp;
      // The rest of the blow is told first.
      if (target === fight.boss) {
        if (falls) world.after(0, () => end(fight));
        else if (!fight.boss.belongId) world.after(0, () => tellPeople(fight));
      } else if (falls && fight.boss.belongId === target.id) own(fight, by === fight.boss.id ? 0 : by);
    });
    game.when('death', (client, by) => {
      const fight = fightOf(client);
      if (fight && fight.boss.belongId === client.role?.id) own(fight, by === fight.boss.id ? 0 : by);
    });
    game.when('appear', (client, id) => {
      const fight = fightOf(client);
      if (fight?.boss.id === id && fight.boss.belongId) own(fight, fight.boss.belongId);
    });
    game.every(2000, () => {
      for (const { visit, boss, fighters } of fights.values())
        if (visit.seconds >= WAIT_SECONDS) for (const one of fighters) one.foe ||= boss.id;
    });

    // In and out

    const halls = new Map(
      lords.map((lord) => [
        lord,
        game.copy({
          scene: lord.scene,
          revival: { price: WORLD_REVIVAL },
          onLeave(client, visit) {
            calls.delete(client.role?.id ?? 0);
            const fight = fights.get(lord);
            if (fight?.visit !== visit) return;
            if (visit.guests.size === 0) fights.delete(lord);
            else if (fight.boss.belongId === client.role?.id) own(fight, 0);
            else tellPeople(fight);
          },
        }),
      ]),
    );
    const enter = (client: Client, lord: Lord, side = 0): void => {
      const known = fights.get(lord);
      const visit = halls.get(lord)?.enter(client, known?.visit);
      if (!visit || !client.role) return;
      const fight = known ?? begin(lord, visit);
      if (side) fight.sides.set(client.role.id, side);
      tellPeople(fight);
    };
    game.on(Commands.C2700, (client, payload) => {
      const { role } = client;
      const id = payload.readInt32();
      const lord = lords.find((one) => one.id === id);
      if (!role || !lord) return;
      recover(role);
      const { worldBoss: entries } = role;
      const code =
        (role.level < lord.level && Entry.level) ||
        (role.turn.level < lord.turn && Entry.turn) ||
        (isDead(lord) && Entry.dead) ||
        (entries.used >= WORLD_ENTRIES && Entry.used) ||
        (fightOf(client) && Entry.inside) ||
        Entry.free;
      client.send(Commands.C2700, (bytes) => bytes.writeByte(code));
      if (code !== Entry.free || role.hp <= 0) return;
      entries.used++;
      if (entries.recovers > 0) entries.recoverAt ||= unixTime() + RECOVER_SECONDS;
      enter(client, lord);
      tellEntries(client, role);
    });
    game.on(Commands.C2701, (client) => client.role && tellEntries(client, client.role));
    game.on(Commands.C2702, tellReturns);
    game.on(Commands.C2706, (client) => {
      client.send(Commands.C2706);
      for (const hall of halls.values()) hall.leave(client);
    });
    game.onItemUse(WORLD_TOKEN, (client, role, _params, count) => {
      recover(role);
      if (role.worldBoss.used < count) return false;
      role.worldBoss.used -= count;
      if (role.worldBoss.used === 0) role.worldBoss.recoverAt = 0;
      tellEntries(client, role);
      return true;
    });

    // Help

    game.on(Commands.C2704, (client, payload) => {
      const { role } = client;
      const [caller, index] = [payload.readInt32(), payload.readInt32()];
      const lord = caller === CALLER.id ? CALLER.lord : calls.get(caller);
      if (!role) return;
      const code =
        ((!lord || lord.id !== index) && Help.gone) ||
        (lord && role.level < lord.level && Help.level) ||
        (lord && role.turn.level < lord.turn && Help.turn) ||
        (lord && isDead(lord) && Help.dead) ||
        ((fightOf(client) || role.hp <= 0) && Help.busy) ||
        Help.goes;
      if (code === Help.busy) say(client, '请先离开当前的战斗');
      client.send(Commands.C2704, (bytes) => bytes.writeUint8(code));
      if (code === Help.goes && lord) enter(client, lord, caller);
    });
    game.on(Commands.C2705, (client) => {
      const fight = fightOf(client);
      const { role } = client;
      if (!fight || !role?.guild || calls.has(role.id)) return;
      calls.set(role.id, fight.lord);
      world.after(HELPER_COMES_MS, () => {
        if (fightOf(client) !== fight) return;
        fight.sides.set(addFighter(fight, HELPER).id, role.id);
        tellPeople(fight);
      });
    });
    game.on(Commands.C2707, (client) => {
      const { role } = client;
      const own = [...calls].flatMap(([id, lord]) => {
        const caller = game.clientOf(id)?.role;
        const isHeard = caller && caller.guild?.id === role?.guild?.id;
        return isHeard ? [{ ...caller, lord }] : [];
      });
      const others = role?.guild && !isDead(CALLER.lord) ? [{ ...CALLER, x: MIDDLE.x, y: MIDDLE.y }] : [];
      const rows = role?.guild ? [...others, ...own] : [];
      client.send(Commands.C2707, (bytes) => {
        bytes.writeInt32(rows.length);
        for (const { id, level, job, lord, x, y, name } of rows)
          bytes
            .writeInt32(id)
            .writeInt32(level)
            .writeInt32(job)
            .writeInt32(lord.scene)
            .writeInt32(x)
            .writeInt32(y)
            .writeUTFString(name);
      });
    });
    game.gmCommand('worldboss', 'brings all world bosses back, and all entries', ({ client, role }) => {
      returns.clear();
      role.worldBoss = { used: 0, recoverAt: 0, recovers: RECOVERS };
      tellReturns(client);
      tellEntries(client, role);
    });
  },
};
