/*
 * Runs the demon god's visits: players enter a shared copy of the abyss, their damage is added up,
 * and his end starts an auction of the loot. A single Coming holds the state of one visit, and it
 * passes from fighting to selling once its auction exists. Hits arrive through the 'hurt' event,
 * while a check every second handles the time limit, the rivals and the ranking. The Coming
 * outlives an empty abyss while pieces are still being sold.
 */
import { HURT } from '../../../../src/features/activity/cross/records';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import {
  ABYSS,
  GOD,
  GOD_EVERY,
  GOD_SHARE,
  GOD_STAYS,
  GOD_TURN,
  godRewards,
  servers,
} from '../../../content/features/cross';
import { creatures } from '../../../content/tables/creatures';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import { monster, type Thing } from '../../base/things';
import type { Visit } from '../../world/Copies';
import type { Feature, Game } from '../../world/Game';
import { townsman } from '../../world/inhabitants';
import { giveOrPost } from '../giveOrPost';
import { GodAuction } from './GodAuction';

interface Fighter {
  sid: number;
  id: number;
  name: string;
  value: number;
}

const MIDDLE = { x: 25, y: 28, reach: 3 };
/** Who comes from the other servers. */
const RIVALS = [3, 9, 14, 19, 25];
/**
 * Rivals hold back for this long after the visit has begun.
 */
const WAIT_SECONDS = 6;
/** After the auction there is time to say good-bye. */
const LEAVE_SECONDS = 15;
const NOT_YET = 1;

/**
 * Seconds since the present period began. With periods of 900 seconds, second 1_000_020 gives 120,
 * so that period began at 999_900.
 */
const passed = () => unixTime() % GOD_EVERY;

/** One coming of the demon god, from the first guest on. */
class Coming {
  private readonly god: Thing;
  private readonly rivals: Thing[];
  private readonly fighters = new Map<number, Fighter>();
  /**
   * Set once, by end(). Whether it exists decides between fighting and selling.
   */
  auction: GodAuction | undefined;

  constructor(
    private readonly game: Game,
    readonly visit: Visit,
    /** The second at which he came. */
    readonly began: number,
  ) {
    const creature = creatures.find(({ entry }) => entry === GOD);
    if (!creature) throw new Error('no demon god');
    this.god = visit.add(monster(creature, ABYSS, MIDDLE));
    this.rivals = RIVALS.map((number, i) => {
      const one = townsman(number, MIDDLE);
      // Servers alternate by position: rivals 0, 2 and 4 get servers[1], the others servers[2].
      // The method hurt works out the same server again from the position, so change both
      // together.
      const name = `s${servers[1 + (i % 2)]}·${one.name}`;
      return visit.add({ ...one, name, mount: 0, mind: 'adventure', level: 60, hp: 6000 }, true);
    });
  }

  get isFighting(): boolean {
    return !this.auction;
  }

  hurt(target: Thing, lost: number, id: number): void {
    if (target !== this.god) return;
    // The event comes before the hp is taken off. Waiting until the hit is over lets end() see the
    // god's final hp and a ranking that includes this last hit.
    if (lost >= target.hp) this.game.world.after(0, () => this.end());
    const role = this.game.clientOf(id)?.role;
    const rival = this.rivals.findIndex((one) => one.id === id);
    const name = role?.name ?? this.rivals[rival]?.name;
    // Damage from anyone who is neither a connected player nor a rival isn't ranked.
    if (!name) return;
    const sid = role ? servers[0] : servers[1 + (rival % 2)];
    const { value } = this.fighters.get(id) ?? { value: 0 };
    this.fighters.set(id, { sid, id, name, value: value + lost });
  }

  check(): void {
    if (this.isFighting && unixTime() >= this.began + GOD_STAYS) this.end();
    this.auction?.check();
    // Set just once; a plain assignment would push the departure back with every check.
    if (this.auction?.isOver) this.visit.endsAt ||= unixTime() + LEAVE_SECONDS;
    if (!this.isFighting) return;
    // A rival who already has a foe keeps him; the others turn to the god.
    if (this.visit.seconds >= WAIT_SECONDS) for (const one of this.rivals) one.foe ||= this.god.id;
    for (const client of this.visit.guests) this.tellRanking(client);
  }

  tellRanking(client: Client): void {
    const { ranking } = this;
    const own = ranking.find(({ id }) => id === client.role?.id)?.value ?? 0;
    client.send(Commands.C2516, (bytes) => {
      bytes.writeInt32(ranking.length);
      for (const one of ranking) writeFields(bytes, HURT, { ...one, value: `${one.value}` });
      bytes.writeInt32(this.rewarded.length).writeUTFString(`${own}`);
    });
  }

  private get ranking(): Fighter[] {
    return [...this.fighters.values()].sort((one, other) => other.value - one.value);
  }

  /**
   * Those with at least GOD_SHARE percent of the best fighter's damage. If the share were 10 and
   * the best had 5000, 500 would be enough. As the ranking is sorted, these are its first entries.
   */
  private get rewarded(): Fighter[] {
    const { ranking } = this;
    return ranking.filter(({ value }) => value >= ((ranking[0]?.value ?? 0) * GOD_SHARE) / 100);
  }

  /** He falls or goes; who has done enough is rewarded, and what he leaves is sold. */
  private end(): void {
    // A deadly hit and the time limit can both call this; the rewards must be given once.
    if (this.auction) return;
    for (const [i, { id }] of this.rewarded.entries()) {
      const client = this.game.clientOf(id);
      // Places beyond the end of the reward list get its last reward.
      if (client) giveOrPost(this.game, client, [godRewards[Math.min(i, godRewards.length - 1)]]);
    }
    if (this.god.hp > 0) this.game.world.remove(this.god);
    for (const client of this.visit.guests) this.tellRanking(client);
    // Rivals can be among these ids, and they count when the proceeds are divided.
    const sharers = this.rewarded.map(({ id }) => id);
    // The guests are passed as a function, so the auction reaches whoever is there at the moment,
    // not just those present now.
    this.auction = new GodAuction(this.game, () => this.visit.guests, sharers);
  }
}

/** The demon god comes four times an hour; all who are there fight him together, and his spoils are sold. */
export const demonGod: Feature = {
  start(game) {
    let coming: Coming | undefined;
    /** When he came whom somebody has beaten already. */
    let beaten = 0;
    const abyss = game.copy({
      scene: ABYSS,
      revival: { price: 0 },
      end(_client, visit) {
        // Whoever bids for what he has left may come back.
        const isSelling = coming?.auction?.isOver === false;
        // Comparing the visits keeps the end of an older one from clearing a newer Coming.
        if (coming?.visit === visit && visit.guests.size === 0 && !isSelling) coming = undefined;
      },
    });
    const enter = (client: Client, began: number): void => {
      const visit = abyss.enter(client, coming?.visit);
      // The first guest creates the Coming; later ones join its visit and leave its start
      // unchanged.
      if (visit) coming ??= new Coming(game, visit, began);
    };
    game.answer(Commands.C2515, (client, role) => {
      const began = unixTime() - passed();
      const isThere = passed() < GOD_STAYS && beaten !== began;
      // While a Coming exists, players may enter even after the god has fallen, to take part in
      // the auction.
      if (role.turn.level < GOD_TURN || (!isThere && !coming)) return NOT_YET;
      enter(client, began);
      return 0;
    });
    game.on(Commands.C2519, (client, payload) => {
      if (payload.readInt32() !== 1) client.send(Commands.C2520, (bytes) => bytes.writeInt32(0));
      else if (coming?.isFighting) coming.tellRanking(client);
      else if (coming?.visit.guests.has(client)) coming.auction?.tellAll(client);
    });
    game.on(Commands.C2514, (client, payload) => coming?.auction?.bid(client, payload.readInt32()));
    game.when('hurt', (target, lost, by) => coming?.hurt(target, lost, by));
    game.every(1000, () => {
      coming?.check();
      // Must be noted before the Coming is dropped below, or the same period could bring a second
      // god.
      if (coming && !coming.isFighting) beaten = coming.began;
      if (coming?.auction?.isOver && coming.visit.guests.size === 0) coming = undefined;
    });
    game.line('god', 'leads to the demon god, and there wounds him to the death', ({ client }) => {
      if (!abyss.visitOf(client)) {
        // Starts from the present second, so the god stays his full time even outside his hours.
        enter(client, unixTime());
        return;
      }
      const god = coming?.visit.monsters.find(({ entry }) => entry === GOD);
      // Leaves him 1 hp, so that the next blow ends the fight.
      if (god) game.combat.hurt(god.id, god.hp - 1, client.role?.id ?? 0);
    });
  },
};
