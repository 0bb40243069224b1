import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { MOST_ENERGY, TRIAL, TRIAL_TICKET, trials } from '../../content/features/copies';
import { creatures } from '../../content/tables/creatures';
import type { Amount } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { monster } from '../base/things';
import { experienceOf } from '../world/Combat';
import type { Copy, Visit } from '../world/Copies';
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { refuse } from './itemUses';

declare module '../base/records' {
  interface Role {
    /** Seconds that the player can still spend on the trial ground today. */
    energy: number;
    /** How often the player can still enter the trial ground today. */
    trialsLeft: number;
    /** How many tickets for the trial ground the player has used today. */
    trialsBought: number;
  }
}

/** Energy at the beginning of a day, in seconds. */
const DAILY_ENERGY = 1200;
const DAILY_TRIALS = 5;
/** Seconds of energy that a ticket gives. It also lets the player enter once more. */
const TICKET_ENERGY = 600;
/** Number of monsters that come at once. */
const WAVE_SIZE = 12;
/** The player gets the reward of his trial once for this many kills. */
const KILLS_PER_REWARD = 6;
/** The monsters appear around the middle of the map. */
const MIDDLE = { x: 25, y: 32, reach: 10 };
const EntryResult = { done: 0, refused: 1 } as const;

/** The trial for the player's level. It decides on the monsters and the rewards. */
const trialOf = ({ level }: Role) =>
  trials.findLast(({ level: [lowest, highest] }) => lowest <= level && level <= highest);

const creatureOf = (role: Role) => creatures.find(({ entry }) => entry === trialOf(role)?.monster);

/** Sends how many tickets the player has used, and how often he can still enter. */
function tellTrials(client: Client): void {
  const { role } = client;
  if (!role) return;
  client.send(Commands.C2221, (bytes) => bytes.writeInt32(role.trialsBought).writeInt32(role.trialsLeft));
}

const tellMonstersLeft = (client: Client, visit: Visit) =>
  client.send(Commands.C2224, (bytes) => bytes.writeInt32(visit.monsters.length));

function addWave(visit: Visit, role: Role): void {
  const creature = creatureOf(role);
  if (!creature) return;
  for (let i = 0; i < WAVE_SIZE; i++) visit.add(monster(creature, TRIAL, MIDDLE));
}

/** All rewards that a player gets for this number of kills on the trial ground. */
function rewardsFor(role: Role, kills: number): Amount[] {
  const times = Math.floor(kills / KILLS_PER_REWARD);
  if (times === 0) return [];
  const rewards = trialOf(role)?.rewards ?? [];
  return rewards.map(([id, count]): Amount => [id, count * times]);
}

/** The trial ground. Monsters come in waves until the player's energy is used up. */
class TrialGround {
  private readonly dungeon: Copy;

  constructor(private readonly game: Game) {
    this.dungeon = game.copy({
      scene: TRIAL,
      onKill: (client, visit) => this.onKill(client, visit),
      onLeave: (client, visit) => this.endTrial(client, visit),
    });
  }

  /** Lets a player in, if he has energy and hasn't entered too often today. */
  enter(client: Client, payload: GameByteArray): void {
    const { role } = client;
    if (!role) return;
    const visit = this.mayEnter(client, role, payload.readInt32()) ? this.dungeon.enter(client) : undefined;
    const result = visit ? EntryResult.done : EntryResult.refused;
    client.send(Commands.C2220, (bytes) => bytes.writeUint8(result));
    if (!visit) return;
    role.trialsLeft--;
    visit.endsAt = visit.began + role.energy;
    addWave(visit, role);
    tellMonstersLeft(client, visit);
  }

  leave(client: Client): void {
    this.dungeon.leave(client);
  }

  tellEnergy(client: Client): void {
    const { role } = client;
    if (role) client.send(Commands.C2226, (bytes) => bytes.writeInt32(this.energyOf(client, role)));
  }

  /**
   * Runs when a new day has given the role new energy. If the player is on the trial ground, his time there changes,
   * too.
   */
  beginDay(client: Client): void {
    if (client.role) this.setEnergy(client, client.role, client.role.energy);
  }

  /**
   * Uses tickets. They give energy up to a maximum. Refuses them when the player needs neither energy nor an entry. Returns
   * how many tickets were used.
   */
  useTickets(client: Client, role: Role, count: number): number {
    if (role.trialsLeft > 0 && this.energyOf(client, role) >= MOST_ENERGY)
      return refuse(client, '精力已满，无需使用试炼令');
    role.trialsLeft += count;
    role.trialsBought += count;
    const energy = this.energyOf(client, role) + count * TICKET_ENERGY;
    this.setEnergy(client, role, Math.min(energy, MOST_ENERGY));
    tellTrials(client);
    return count;
  }

  /** For game masters: gives energy without a maximum, and two more trials. */
  addEnergy(client: Client, role: Role, seconds: number): void {
    role.trialsLeft += 2;
    this.setEnergy(client, role, this.energyOf(client, role) + seconds);
  }

  private mayEnter(client: Client, role: Role, trial: number): boolean {
    if (this.dungeon.visitOf(client) || !trials.some(({ id }) => id === trial)) return false;
    return role.trialsLeft > 0 && role.energy > 0;
  }

  /** The energy that is left now. On the trial ground it is the time until the end; `role.energy` isn't up to date there. */
  private energyOf(client: Client, { energy }: Role): number {
    const visit = this.dungeon.visitOf(client);
    return visit ? Math.max(visit.endsAt - unixTime(), 0) : energy;
  }

  private setEnergy(client: Client, role: Role, seconds: number): void {
    role.energy = seconds;
    const visit = this.dungeon.visitOf(client);
    if (visit) visit.endsAt = unixTime() + seconds;
    this.tellEnergy(client);
  }

  /** The next wave comes when all monsters are dead. */
  private onKill(client: Client, visit: Visit): void {
    if (client.role && visit.monsters.length === 0) addWave(visit, client.role);
    tellMonstersLeft(client, visit);
  }

  /** Gives the rewards, and sends the result while the player is still on the trial ground. */
  private endTrial(client: Client, visit: Visit): void {
    const { role } = client;
    if (!role) return;
    role.energy = Math.max(visit.endsAt - unixTime(), 0);
    const rewards = rewardsFor(role, visit.kills);
    giveOrPost(this.game, client, rewards);
    client.sendJson(Commands.C2228, { item: rewards });
    const creature = creatureOf(role);
    const gained = creature ? visit.kills * experienceOf(creature, creature.level) : 0;
    client.send(Commands.C2227, (bytes) => {
      bytes.writeUTFString(`${gained}`).writeInt32(visit.kills);
      bytes.writeInt32(visit.seconds).writeInt32(role.energy);
    });
  }
}

/** The trial ground, where players get much experience for a limited time each day. */
export const experience: Feature = {
  daily: () => ({ energy: DAILY_ENERGY, trialsLeft: DAILY_TRIALS, trialsBought: 0 }),

  start(game) {
    const ground = new TrialGround(game);
    game.dayData.enterNum = ({ trialsLeft }) => trialsLeft;
    game.dayData.buyNum = ({ trialsBought }) => trialsBought;
    game.when('newDay', (client) => ground.beginDay(client));
    game.on(Commands.C2221, tellTrials);
    game.on(Commands.C2222, (client, payload) => ground.enter(client, payload));
    game.on(Commands.C2226, (client) => ground.tellEnergy(client));
    game.on(Commands.C2227, (client) => ground.leave(client));
    game.onItemUse(TRIAL_TICKET, (client, role, _params, count) => ground.useTickets(client, role, count));
    game.gmCommand(
      'energy_[N]',
      'gives energy and entries for the trial ground',
      ({ client, role }, seconds = DAILY_ENERGY) => ground.addEnergy(client, role, seconds),
    );
  },
};
