import { Commands } from '../../../src/net/Commands';
import {
  EXPERIENCE,
  experienceOf,
  FIRST_COMPANIONS,
  HIGHEST_LEVEL,
  HIGHEST_STAR,
  companions as known,
  levelNeeds,
  places,
  starCost,
  summonSlots,
} from '../../content/tables/companions';
import { INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { pay } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { hero, Kind } from '../base/things';
import type { Feature } from '../world/Game';
import { addCompanion, drawCompanions, tellDraws } from './draws';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { holdsCard } from './privileges';

declare module '../base/records' {
  interface Role {
    /** Its companions; slot 0 for those who stay at home, and the star of their card once it is active. */
    companions: { id: number; star: number; slot: number; card?: number }[];
    /** What all companions share, and the places that an item has unlocked. */
    formation: {
      level: number;
      exp: number;
      /** How companions fight: 0 attacks, 1 only follows, 2 guards. Old files have a `mode` with other meanings. */
      state: number;
      unlocked: number[];
    };
    /** Slots in which talismans become things, and the second at which they have. */
    hatching: { slot: number; readyAt: number }[];
  }
}

const HATCH_SECONDS = 20;
const TALISMANS: readonly number[] = [13_001, 1_010_113];
/** Kind of things that bring a companion. */
const CONTRACT = 19;
/** Shares count in ten-thousandths. */
const WHOLE = 10_000;
const HATCHED = { pool: 1, item: 12_002 };

/** Rows of stars and cards. */
const keyOf = (id: number, star: number) => id * 100 + star;

const powerOf = (role: Role, { id, star }: { id: number; star: number }): number =>
  (known.find((one) => one.id === id)?.quality ?? 1) * (400 + star * 260) + role.formation.level * 35;

/** The sum that players read and are ranked by. */
export const companionsPower = (role: Role): number =>
  role.companions.reduce((sum, one) => sum + powerOf(role, one), 0);

/** Companions rise together, until the player's own level holds them. */
function grow({ level: player, formation }: Role, gain: number): void {
  formation.exp += gain;
  for (;;) {
    const { exp, player: needed } = levelNeeds(formation.level);
    if (formation.exp < exp || player < needed || formation.level >= HIGHEST_LEVEL) return;
    formation.exp -= exp;
    formation.level++;
  }
}

/** Companions that follow their player, and the slots in which talismans become things. */
export const companions: Feature = {
  fields: () => ({
    companions: known.slice(0, FIRST_COMPANIONS).map(({ id }) => ({ id, star: 0, slot: 0 })),
    formation: { level: 1, exp: 0, state: 0, unlocked: [] },
    hatching: [],
  }),
  // Stars and cards give what they are worth wherever a companion is, the shared level only beside the player.
  bonus: (role, column) =>
    role.companions.reduce((sum, one) => {
      const star = keyOf(one.id, one.star);
      const growth = bonusFromRows('HeroStar', [star], 'grow');
      if (column === 'power') return sum + (one.slot > 0 ? powerOf(role, one) : 0);
      const { share = 0 } = places.find(({ slot }) => slot === one.slot) ?? {};
      const grown = bonusFromRows('HeroLevel', [role.formation.level], column);
      const card = one.card === undefined ? 0 : bonusFromRows('HeroCard', [keyOf(one.id, one.card)], column);
      return (
        sum +
        // They help with a blow as well as they can, wherever they stand.
        Math.floor(grown * (growth / WHOLE) * (column === 'hurt' && share > 0 ? 1 : share / WHOLE)) +
        bonusFromRows('HeroStar', [star], column) +
        card
      );
    }, 0),

  start(game) {
    const { world } = game;
    game.onItemUse(
      CONTRACT,
      (client, role, [id, souls, count]) => addCompanion(role, id) || giveOrSay(client, [[souls, count]]),
    );

    /** Whoever stands in the formation walks beside the player, and nobody else. */
    const gather = (role: Role) => {
      for (const one of [...world.things.values()]) {
        const isPlaced = role.companions.some(({ id, slot }) => slot > 0 && id === one.heroEnId);
        if (one.kind === Kind.SceneHero && one.ownerId === role.id && !isPlaced) world.remove(one);
      }
      for (const { id, star, slot } of role.companions) {
        const isHere = [...world.things.values()].some(
          (one) => one.ownerId === role.id && one.heroEnId === id,
        );
        const companion = known.find((one) => one.id === id);
        if (slot > 0 && !isHere && companion)
          world.add(hero({ id: role.id, scene: role.sceneid, x: role.x, y: role.y }, companion, star));
      }
    };
    const isOpen = ({ level, formation }: Role, { slot, level: least, cost }: (typeof places)[number]) =>
      level >= least && (cost.length === 0 || formation.unlocked.includes(slot));
    const tellFormation = (client: Client) => {
      const { role } = client;
      if (!role) return;
      const open = places.filter((place) => isOpen(role, place));
      const pos = open.map(({ slot }) => [slot, role.companions.find((one) => one.slot === slot)?.id ?? 0]);
      client.sendJson(Commands.C2644, { pos, state: role.formation.state });
      gather(role);
    };
    const tellStars = (client: Client) => {
      const { role } = client;
      const star = role?.companions.map((one) => [one.id, one.star, powerOf(role, one)]) ?? [];
      client.sendJson(Commands.C2640, { star });
    };
    const tellLevel = (client: Client) => {
      const { level = 1, exp = 0 } = client.role?.formation ?? {};
      client.send(Commands.C2646, (bytes) => bytes.writeInt32(level).writeInt32(exp));
    };
    const answer = (client: Client, command: Commands, isDone: boolean) =>
      client.send(command, (bytes) => bytes.writeByte(isDone ? 0 : 1));

    // What they were fed beyond his level counts as soon as he rises.
    game.when('levelUp', (client) => {
      const { role } = client;
      const before = role?.formation.level;
      if (role) grow(role, 0);
      if (before === role?.formation.level) return;
      client.tellWholeRole();
      tellLevel(client);
      tellStars(client);
    });
    game.on(Commands.C2646, tellLevel);
    game.on(Commands.C2640, tellStars);
    const tellCards = (client: Client) => {
      const card = client.role?.companions.flatMap(({ id, card }) =>
        card === undefined ? [] : [[id, card]],
      );
      client.sendJson(Commands.C2642, { card });
    };
    game.on(Commands.C2642, tellCards);
    game.on(Commands.C2643, (client, payload) => {
      const id = payload.readInt32();
      const companion = client.role?.companions.find((one) => one.id === id);
      const next = (companion?.card ?? -1) + 1;
      const mayRise = companion !== undefined && next <= companion.star;
      if (mayRise) {
        companion.card = next;
        client.tellWholeRole();
      }
      // The cards first: the dialog shows the next step with the answer.
      tellCards(client);
      answer(client, Commands.C2643, mayRise);
    });
    game.on(Commands.C2644, tellFormation);
    game.on(Commands.C2641, (client, payload) => {
      const id = payload.readInt32();
      const companion = client.role?.companions.find((one) => one.id === id);
      const isRaised =
        companion !== undefined && companion.star < HIGHEST_STAR && pay(client, starCost(companion.star));
      if (isRaised) companion.star++;
      client.send(Commands.C2641, (bytes) => bytes.writeInt32(isRaised ? 0 : 1));
      if (!isRaised) return;
      client.tellWholeRole();
      tellStars(client);
      tellFormation(client);
    });
    game.on(Commands.C2647, (client, payload) => {
      const [, item, count] = [payload.readInt32(), payload.readInt32(), payload.readInt32()];
      const { role } = client;
      const gain = experienceOf(item) * count;
      const isFed =
        role !== null &&
        role.formation.level < HIGHEST_LEVEL &&
        count > 0 &&
        gain > 0 &&
        pay(client, [[item, count]]);
      if (isFed) grow(role, gain);
      answer(client, Commands.C2647, isFed);
      if (!isFed) return;
      client.tellWholeRole();
      tellLevel(client);
      tellStars(client);
    });
    game.on(Commands.C2645, (client, payload) => {
      const [slot, id] = [payload.readInt32(), payload.readInt32()];
      const { role } = client;
      const place = places.find((one) => one.slot === slot);
      const companion = role?.companions.find((one) => one.id === id);
      const mayStand = role && place && isOpen(role, place) && (id === 0 || companion !== undefined);
      if (mayStand) {
        for (const one of role.companions) if (one.slot === slot) one.slot = 0;
        if (companion) companion.slot = slot;
      }
      answer(client, Commands.C2645, mayStand === true);
      client.tellWholeRole();
      tellFormation(client);
    });
    game.on(Commands.C2662, (client, payload) => {
      const [slot, other] = [payload.readInt32(), payload.readInt32()];
      for (const one of client.role?.companions ?? [])
        if (one.slot === slot) one.slot = other;
        else if (one.slot === other) one.slot = slot;
      client.tellWholeRole();
      tellFormation(client);
    });
    game.on(Commands.C2656, (client, payload) => {
      const slot = payload.readInt32();
      const { role } = client;
      const place = places.find((one) => one.slot === slot);
      const isUnlocked =
        role !== null &&
        place !== undefined &&
        role.level >= place.level &&
        !isOpen(role, place) &&
        pay(client, place.cost);
      if (isUnlocked) role.formation.unlocked.push(slot);
      answer(client, Commands.C2656, isUnlocked);
      tellFormation(client);
    });
    game.on(Commands.C2657, (client, payload) => {
      if (client.role) client.role.formation.state = payload.readInt32() % 3;
      tellFormation(client);
    });
    // What the level has taken comes back, as far as the materials can give change.
    game.on(Commands.C2649, (client, payload) => {
      const id = payload.readInt32();
      const { role } = client;
      const mayGo = role?.companions.some((one) => one.id === id && one.slot === 0) ?? false;
      answer(client, Commands.C2649, mayGo);
      if (!role || !mayGo) return;
      let left = role.formation.exp;
      for (let level = 1; level < role.formation.level; level++) left += levelNeeds(level).exp;
      const back: Amount[] = [];
      for (const item of [...EXPERIENCE].reverse()) {
        const count = Math.floor(left / experienceOf(item));
        left -= count * experienceOf(item);
        if (count > 0) back.push([item, count]);
      }
      giveOrPost(game, client, back);
      Object.assign(role.formation, { level: 1, exp: 0 });
      client.tellWholeRole();
      tellLevel(client);
      tellStars(client);
    });

    /** Slots that open by themselves join those that were bought. */
    const openSlots = (role: Role) => {
      const { hatching, level, turn } = role;
      for (const { slot, kind, value } of summonSlots) {
        const isOpen =
          (kind === 0 && level >= value) ||
          (kind === 1 && turn.level >= value) ||
          (kind === 4 && holdsCard(role, value));
        if (isOpen && !hatching.some((one) => one.slot === slot)) hatching.push({ slot, readyAt: 0 });
      }
    };
    const tellHatching = (client: Client) => {
      if (client.role) openSlots(client.role);
      client.send(Commands.C2650, (bytes) => {
        const slots = client.role?.hatching ?? [];
        bytes.writeInt32(slots.length);
        for (const { slot, readyAt } of slots)
          bytes
            .writeInt32(slot)
            .writeInt32(readyAt > 0 ? HATCHED.pool : 0)
            .writeInt32(readyAt);
      });
    };
    game.on(Commands.C2650, (client) => {
      tellHatching(client);
      tellDraws(client);
    });
    // A single number is the kind of a draw.
    game.on(Commands.C2651, (client, payload) => {
      if (payload.bytesAvailable < 8) {
        drawCompanions(client, payload.readUint32());
        return;
      }
      const [slot, itemId] = [payload.readInt32(), payload.readInt32()];
      const one = client.role?.hatching.find((other) => other.slot === slot && other.readyAt === 0);
      const isFilled = one !== undefined && TALISMANS.includes(itemId) && pay(client, [[itemId, 1]]);
      if (isFilled) one.readyAt = unixTime() + HATCH_SECONDS;
      answer(client, Commands.C2653, isFilled);
      tellHatching(client);
    });
    game.on(Commands.C2652, (client, payload) => {
      const slot = payload.readInt32();
      const price = summonSlots.find((one) => one.slot === slot && one.kind === 2)?.value;
      const { role } = client;
      const isOpen = role?.hatching.some((one) => one.slot === slot);
      if (role && price && !isOpen && pay(client, [[INGOTS, price]]))
        role.hatching.push({ slot, readyAt: 0 });
      tellHatching(client);
    });
    game.on(Commands.C2655, (client, payload) => {
      const slot = payload.readInt32();
      const one = client.role?.hatching.find((other) => other.slot === slot);
      const isReady = one !== undefined && one.readyAt > 0 && one.readyAt <= unixTime();
      const isTaken = isReady && giveOrSay(client, [[HATCHED.item, 1]]);
      if (isTaken) one.readyAt = 0;
      answer(client, Commands.C2655, isTaken);
      tellHatching(client);
    });
  },
};
