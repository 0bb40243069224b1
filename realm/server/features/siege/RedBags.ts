import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import { INGOTS } from '../../../content/tables/money';
import { give } from '../../base/bag';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { say } from '../../base/say';
import type { Game } from '../../world/Game';

/** Number of red bags after each siege. */
const BAGS = 20;
/** A bag contains at least `from` ingots, and fewer than `to`. */
const MONEY = { from: 10, to: 60 };
/** A bag with more than this many ingots counts as a large one. */
const LARGE_MONEY = 40;
/** Kinds of bags, as the client numbers them. */
const BagType = { small: 1, large: 2 } as const;
/** Seconds from the end of a siege until red bags fall; meanwhile they are announced. */
const RAIN_DELAY = 60;

/** Type of the signed messages about red bags. */
const RED_BAGS = 48;
/** Sub-type: the number of bags that are left; 0 for a player who can't take one. */
const BAGS_LEFT = 3;
/** Sub-type: the ingots that the player has got, and the number of bags that are left. */
const TOTALS = 4;
/** Type of the signed messages about the time at which red bags fall. */
const RAIN = 18;
/** Sub-type: the second at which they fall. */
const RAIN_NEWS = 3;

/** Fields of a bag in the list of all takers. */
const BAG_FIELDS = 'str:name u32:type u32:money';

const describeBag = (name: string, money: number) => {
  const type = money > LARGE_MONEY ? BagType.large : BagType.small;
  return { name, type, money };
};

/** Red bags with ingots for the members of the guild that holds the city. Each member may take one. */
export class RedBags {
  /** Number of bags that nobody has taken. */
  private left = 0;
  /** The ingots that each player has got, by his id. */
  private readonly takers = new Map<number, number>();

  constructor(
    private readonly game: Game,
    private readonly holderId: () => number,
  ) {
    game.answerSigned(RED_BAGS, BAGS_LEFT, (_client, role) => `${this.mayTake(role) ? this.left : 0}`);
    game.answerSigned(RED_BAGS, TOTALS, (_client, { id }) => this.describeTotals(this.takers.get(id) ?? 0));
    game.on(Commands.C2453, (client) => this.tellTakers(client));
    game.on(Commands.C2450, (client) => {
      if (client.role) this.take(client, client.role);
    });
  }

  /** Fills new bags after a siege, and tells those who may take one. */
  refill(): void {
    this.left = BAGS;
    this.takers.clear();
    const time = unixTime() + RAIN_DELAY;
    for (const role of this.game.players()) {
      if (this.mayTake(role)) this.game.clientOf(role.id)?.sendSigned(RAIN, RAIN_NEWS, { time });
    }
  }

  private mayTake({ id, guild }: Role): boolean {
    return this.left > 0 && guild?.id === this.holderId() && !this.takers.has(id);
  }

  private describeTotals(money: number): object {
    return { money_value: money, residue_num: this.left };
  }

  private tellTakers(client: Client): void {
    const bags = [...this.takers].map(([id, money]) =>
      describeBag(this.game.roles.all.find((role) => role.id === id)?.name ?? '', money),
    );
    client.send(Commands.C2452, (bytes) => {
      bytes.writeUint16(bags.length);
      for (const bag of bags) writeFields(bytes, BAG_FIELDS, bag);
    });
  }

  private take(client: Client, role: Role): void {
    if (!this.mayTake(role)) {
      say(client, this.takers.has(role.id) ? '您已经领取过红包' : '暂时没有可领取的红包');
      client.sendSigned(RED_BAGS, BAGS_LEFT, '0');
      return;
    }
    const money = MONEY.from + Math.floor(Math.random() * (MONEY.to - MONEY.from));
    this.left--;
    this.takers.set(role.id, money);
    give(client, INGOTS, money);
    // Other players may have the list of all takers open.
    const bag = describeBag(role.name, money);
    this.game.tellAll(Commands.C2451, (bytes) => writeFields(bytes, BAG_FIELDS, bag));
    client.sendSigned(RED_BAGS, TOTALS, this.describeTotals(money));
    client.sendSigned(RED_BAGS, BAGS_LEFT, '0');
  }
}
