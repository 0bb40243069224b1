import { Commands } from '../../../src/net/Commands';
import { dayReward, firstDrops, HUNTS_A_DAY, huntGroups } from '../../content/features/hunts';
import { GOLD } from '../../content/tables/money';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { isBoss } from '../world/Combat';
import type { Feature } from '../world/Game';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    hunts: {
      /** Bosses that have fallen once, and groups that were paid. */
      killed: number[];
      paid: number[];
      /** Equipment that has dropped, and what was paid of it. */
      dropped: number[];
      claimed: number[];
    };
    /** Bosses killed today, and whether that was paid. */
    huntsToday: { kills: number; isPaid: boolean };
  }
  interface RealmData {
    /** From this second on first drops pay no more. */
    firstDrops: { endsAt: number };
  }
}

const EVENT_SECONDS = 5 * 86_400;
const REFUSED = 1;
const [MISSING, CLAIMABLE, TAKEN] = [0, 1, 2];

/** What killing bosses pays, and equipment that drops for the first time. */
export const hunts: Feature = {
  fields: () => ({ hunts: { killed: [], paid: [], dropped: [], claimed: [] } }),
  daily: () => ({ huntsToday: { kills: 0, isPaid: false } }),

  start(game) {
    game.realmData.firstDrops ??= { endsAt: unixTime() + EVENT_SECONDS };
    const { firstDrops: event } = game.realmData;
    const tell = (client: Client, { hunts: { killed, paid }, huntsToday: { kills, isPaid } }: Role) =>
      client.send(Commands.C2680, (bytes) => {
        bytes.writeInt32(isPaid ? 1 : 0).writeInt32(kills);
        const begun = huntGroups
          .map(({ type, bosses }) => ({ type, fallen: bosses.filter((one) => killed.includes(one)) }))
          .filter(({ fallen }) => fallen.length > 0);
        bytes.writeInt32(begun.length);
        for (const { type, fallen } of begun) {
          bytes
            .writeInt32(type)
            .writeInt32(paid.includes(type) ? 1 : 0)
            .writeInt32(fallen.length);
          for (const one of fallen) bytes.writeInt32(one);
        }
      });
    const fell = (client: Client, role: Role, entry: number) => {
      const { killed } = role.hunts;
      if (!killed.includes(entry)) killed.push(entry);
      role.huntsToday.kills++;
      tell(client, role);
    };

    for (const moment of ['login', 'newDay'] as const)
      game.when(moment, (client) => client.role && tell(client, client.role));
    game.when('kill', (client, creature) => {
      if (client.role && isBoss(creature)) fell(client, client.role, creature.entry);
    });
    const find = ({ hunts: { dropped } }: Role, item: number) => {
      if (firstDrops.some(({ equip }) => equip === item) && !dropped.includes(item)) dropped.push(item);
    };
    game.when('drop', ({ role }, item) => role && find(role, item));
    game.on(Commands.C2681, (client, payload) => {
      const { role } = client;
      const asked = payload.readInt32();
      const group = huntGroups.find(({ type }) => type === asked);
      if (!role || !group) return;
      const { killed, paid } = role.hunts;
      const isDue = group.bosses.every((one) => killed.includes(one)) && !paid.includes(group.type);
      const isPaid = isDue && giveOrSay(client, group.rewards);
      if (isPaid) paid.push(group.type);
      tell(client, role);
      if (isPaid) game.world.events.emit('deed', client, 'bounty');
    });
    game.on(Commands.C2683, (client) => {
      const { role } = client;
      if (!role) return;
      const { huntsToday } = role;
      const isDue = huntsToday.kills >= HUNTS_A_DAY && !huntsToday.isPaid;
      if (isDue && giveOrSay(client, dayReward)) huntsToday.isPaid = true;
      client.send(Commands.C2682, (bytes) =>
        bytes.writeInt32(huntsToday.isPaid ? 1 : 0).writeInt32(huntsToday.kills),
      );
    });

    const paidFor = (equip: number) =>
      game.roles.all.filter(({ hunts }) => hunts.claimed.includes(equip)).length;
    game.on(Commands.C2637, (client, payload) => {
      const { role } = client;
      const [first, last] = [Math.max(payload.readInt32(), 1), payload.readInt32()];
      if (!role) return;
      const { dropped, claimed } = role.hunts;
      const stateOf = (equip: number) =>
        claimed.includes(equip) ? TAKEN : dropped.includes(equip) ? CLAIMABLE : MISSING;
      // What can be claimed comes first, and what was claimed last.
      const page = [CLAIMABLE, MISSING, TAKEN]
        .flatMap((state) => firstDrops.filter(({ equip }) => stateOf(equip) === state))
        .slice(first - 1, last);
      client.send(Commands.C2637, (bytes) => {
        bytes.writeInt32(page.length);
        for (const { equip } of page) {
          bytes.writeInt32(equip).writeInt32(paidFor(equip)).writeInt32(stateOf(equip));
        }
        bytes.writeInt32(first).writeInt32(last).writeInt32(event.endsAt);
      });
    });
    game.answer(Commands.C2639, (client, { hunts: { dropped, claimed } }, payload) => {
      const equip = payload.readInt32();
      const row = firstDrops.find((one) => one.equip === equip);
      if (!row || unixTime() >= event.endsAt || !dropped.includes(equip) || claimed.includes(equip))
        return REFUSED;
      if (row.quota !== 999 && paidFor(equip) >= row.quota) return REFUSED;
      if (!giveOrSay(client, [[GOLD, row.gold]])) return REFUSED;
      claimed.push(equip);
      return 0;
    });
    game.gmCommand(
      'hunt_[GROUP]',
      'lets the bosses of a bounty fall, and what they leave',
      ({ client, role }, type = 1) => {
        const { bosses = [] } = huntGroups.find((one) => one.type === type) ?? {};
        for (const entry of bosses) fell(client, role, entry);
        for (const item of [20_004, 20_005]) find(role, item);
      },
    );
    game.gmCommand('firstdrops_[SECONDS]', 'ends the time of first drops', (_master, seconds = 0) => {
      event.endsAt = unixTime() + seconds;
    });
  },
};
