import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { escapeMarkup } from '../../../src/toolkit/text/markup';
import { worldBosses as bosses, WORLD_REVIVAL, WORLD_TOKEN } from '../../content/features/bosses';
import type { Amount } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { Thing } from '../base/things';
import type { Copy, Visit } from '../world/Copies';
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { BOSS_PLACE, type WorldBoss, WorldBossFight } from './WorldBossFight';
import { hasEntry, newEntries, takeEntry, tellEntries, useTokens } from './worldBossEntries';

/** Time after which a dead boss revives. */
const REVIVAL_SECONDS = 120;
/** Time that players can stay after the boss's death. */
const STAY_SECONDS = 25;
/** Pause before a supporter hears how the fight has ended. He comes home first, and reads the notices about that map. */
const HOMEWARD_MS = 3000;
/** Number of the computer player who comes when a player calls for help, and the time that he needs. */
const HELPER = 16;
const HELPER_COMES_MS = 4000;
/** A member of every guild who always calls for help against the first boss. */
const CALLER = { id: 920_001, name: '顾长川', level: 46, job: 1, boss: bosses[0] };

/** Answers to a request to enter. */
const Entry = {
  done: 0,
  levelTooLow: 1,
  tooFewReincarnations: 2,
  bossDead: 3,
  noEntriesLeft: 4,
  alreadyInside: 5,
} as const;
/** Answers to a request to help a guild member. */
const Help = {
  done: 0,
  busy: 1,
  levelTooLow: 4,
  tooFewReincarnations: 5,
  callOver: 6,
  bossDead: 7,
} as const;
/** What a player is told when the boss is dead. Supporters see no result, and get no reward. */
const Outcome = { owned: 0, notOwned: 1, noResult: 2 } as const;

/** Bosses that many players fight together. Each boss belongs to one of them. Guild members can call each other for help. */
export const worldBosses: Feature = {
  daily: () => ({ worldBoss: newEntries() }),

  start(game) {
    const all = new WorldBosses(game);
    game.on(Commands.C2700, (client, payload) => all.answerEntry(client, payload.readInt32()));
    game.on(Commands.C2706, (client) => all.leave(client));
    game.on(Commands.C2701, tellEntries);
    game.on(Commands.C2702, (client) => all.tellRevivals(client));
    game.on(Commands.C2704, (client, payload) => all.answerHelp(client, payload));
    game.on(Commands.C2705, (client) => all.callForHelp(client));
    game.on(Commands.C2707, (client) => all.sendCalls(client));
    game.when('hurt', (target, damage, attackerId) => all.checkDeath(target, damage, attackerId));
    game.when('death', (client, killerId) => all.onPlayerDeath(client, killerId));
    game.when('appear', (client, id) => all.tellOwner(client, id));
    game.every(2000, () => all.sendFighters());
    game.onItemUse(WORLD_TOKEN, useTokens);
    game.gmCommand('worldboss', 'brings all world bosses back, and all entries', ({ client, role }) => {
      role.worldBoss = newEntries();
      all.reviveBosses(client);
      tellEntries(client);
    });
  },
};

class WorldBosses {
  private readonly dungeons: ReadonlyMap<WorldBoss, Copy>;
  private readonly fights = new Map<WorldBoss, WorldBossFight>();
  /** The second at which each dead boss revives. */
  private readonly revivals = new Map<WorldBoss, number>();
  /** The players who call their guild for help, by their ids. */
  private readonly calls = new Map<number, WorldBoss>();

  constructor(private readonly game: Game) {
    this.dungeons = new Map(bosses.map((boss) => [boss, this.addDungeon(boss)]));
  }

  private addDungeon(boss: WorldBoss): Copy {
    return this.game.copy({
      scene: boss.scene,
      revival: { price: WORLD_REVIVAL },
      onLeave: (client, visit) => this.onLeave(client, boss, visit),
    });
  }

  private findFight(client: Client): WorldBossFight | undefined {
    return [...this.fights.values()].find(({ visit }) => visit.guests.has(client));
  }

  private isDead(boss: WorldBoss): boolean {
    return (this.revivals.get(boss) ?? 0) > unixTime();
  }

  // Entering the fight with a boss, and leaving it

  answerEntry(client: Client, id: number): void {
    const { role } = client;
    const boss = bosses.find((one) => one.id === id);
    if (!role || !boss) return;
    const answer = this.checkEntry(client, role, boss);
    client.send(Commands.C2700, (bytes) => bytes.writeByte(answer));
    if (answer !== Entry.done || role.hp <= 0) return;
    takeEntry(role);
    this.enter(client, boss);
    tellEntries(client);
  }

  leave(client: Client): void {
    client.send(Commands.C2706);
    for (const dungeon of this.dungeons.values()) dungeon.leave(client);
  }

  /** Whether a player can enter the fight with a boss. Returns a code of `Entry`. */
  private checkEntry(client: Client, role: Role, boss: WorldBoss): number {
    if (role.level < boss.level) return Entry.levelTooLow;
    if (role.turn.level < boss.turn) return Entry.tooFewReincarnations;
    if (this.isDead(boss)) return Entry.bossDead;
    if (!hasEntry(role)) return Entry.noEntriesLeft;
    return this.findFight(client) ? Entry.alreadyInside : Entry.done;
  }

  /** Brings a player into the fight with a boss, or begins one. `supportedId` is the player whom he helps, 0 for none. */
  private enter(client: Client, boss: WorldBoss, supportedId = 0): void {
    const running = this.fights.get(boss);
    const visit = this.dungeons.get(boss)?.enter(client, running?.visit);
    if (!visit || !client.role) return;
    const fight = running ?? new WorldBossFight(this.game, boss, visit);
    this.fights.set(boss, fight);
    if (supportedId) fight.addSupporter(client.role.id, supportedId);
    fight.tellPlayers();
  }

  private onLeave(client: Client, boss: WorldBoss, visit: Visit): void {
    const id = client.role?.id ?? 0;
    this.endCall(client);
    const fight = this.fights.get(boss);
    if (fight?.visit !== visit) return;
    if (visit.guests.size === 0) this.fights.delete(boss);
    else if (fight.ownerId === id) fight.setOwner(0);
    else fight.tellPlayers();
  }

  // The fight with a boss

  sendFighters(): void {
    for (const fight of this.fights.values()) fight.sendFighters();
  }

  /** Runs for every hit on a monster or computer player. Ends the fight if the boss dies, and replaces a dead owner. */
  checkDeath(target: Thing, damage: number, attackerId: number): void {
    const fight = [...this.fights.values()].find((one) => one.includes(target));
    if (!fight) return;
    const isDying = damage >= target.hp;
    if (target !== fight.monster) {
      if (isDying && fight.ownerId === target.id) fight.replaceOwner(attackerId);
      return;
    }
    // The boss loses its health and gets its owner only after this event, so both wait a moment.
    if (isDying) this.game.world.after(0, () => this.endFight(fight));
    else if (!fight.ownerId) this.game.world.after(0, () => fight.tellPlayers());
  }

  onPlayerDeath(client: Client, killerId: number): void {
    const fight = this.findFight(client);
    if (fight && fight.ownerId === client.role?.id) fight.replaceOwner(killerId);
  }

  /** Tells a player the owner of a boss that has come into his view. */
  tellOwner(client: Client, id: number): void {
    const fight = this.findFight(client);
    if (fight?.monster.id === id && fight.ownerId) fight.setOwner(fight.ownerId);
  }

  private endFight(fight: WorldBossFight): void {
    const { boss, visit, monster } = fight;
    this.fights.delete(boss);
    this.revivals.set(boss, unixTime() + REVIVAL_SECONDS);
    visit.endsAt = unixTime() + STAY_SECONDS;
    for (const client of visit.guests) {
      this.endCall(client);
      this.giveReward(client, fight);
    }
    for (const role of this.game.players()) {
      const client = this.game.clientOf(role.id);
      if (client) this.tellRevivals(client);
    }
    // Only the bosses for reincarnated players are announced.
    if (boss.turn === 0) return;
    const owner = escapeMarkup(this.game.combat.nameOf(fight.ownerId));
    const news = `${owner}在${boss.hall}击败了${monster.name}！`;
    this.game.tellAll(Commands.C1766, (bytes) => bytes.writeUTFString(news));
  }

  private giveReward(client: Client, fight: WorldBossFight): void {
    const { boss } = fight;
    const outcome = findOutcome(client.role?.id ?? 0, fight);
    const rewards = rewardsFor(outcome, boss);
    giveOrPost(this.game, client, rewards);
    client.send(Commands.C2699, (bytes) => {
      bytes.writeInt32(rewards.length);
      for (const [item, num] of rewards) bytes.writeInt32(item).writeInt32(num);
    });
    if (outcome === Outcome.noResult) this.thankSupporter(client, fight);
    client.send(Commands.C2703, (bytes) => bytes.writeInt32(boss.scene).writeInt32(outcome));
    if (outcome === Outcome.owned) this.game.world.events.emit('deed', client, 'ownBoss');
  }

  /** The client sends supporters home at once, without a result. There they learn how the fight has ended. */
  private thankSupporter(client: Client, { monster, ownerId }: WorldBossFight): void {
    const owner = this.game.combat.nameOf(ownerId);
    const text = `${monster.name}已被击败，归属${owner}，协助结束`;
    this.game.world.after(HOMEWARD_MS, () => say(client, text));
  }

  /** Tells the client when each dead boss revives. */
  tellRevivals(client: Client): void {
    client.send(Commands.C2702, (bytes) => {
      bytes.writeInt32(bosses.length);
      for (const boss of bosses) bytes.writeInt32(boss.scene).writeInt32(this.revivals.get(boss) ?? 0);
    });
  }

  /** For game masters: revives all bosses at once. */
  reviveBosses(client: Client): void {
    this.revivals.clear();
    this.tellRevivals(client);
  }

  // Help from the player's guild against a boss

  /**
   * Brings a player to a guild member who has called for help. The request contains the caller's id, and the id of his
   * boss.
   */
  answerHelp(client: Client, payload: GameByteArray): void {
    const { role } = client;
    const callerId = payload.readInt32();
    const bossId = payload.readInt32();
    if (!role) return;
    const boss = callerId === CALLER.id ? CALLER.boss : this.calls.get(callerId);
    const answer = boss?.id === bossId ? this.checkHelp(client, role, boss) : Help.callOver;
    if (answer === Help.busy) say(client, '请先离开当前的战斗');
    client.send(Commands.C2704, (bytes) => bytes.writeUint8(answer));
    if (answer === Help.done && boss) this.enter(client, boss, callerId);
  }

  /** Whether a player can help a guild member against a boss. Returns a code of `Help`. */
  private checkHelp(client: Client, role: Role, boss: WorldBoss): number {
    if (role.level < boss.level) return Help.levelTooLow;
    if (role.turn.level < boss.turn) return Help.tooFewReincarnations;
    if (this.isDead(boss)) return Help.bossDead;
    return this.findFight(client) || role.hp <= 0 ? Help.busy : Help.done;
  }

  /** Lets other players of the guild see the call. A computer player comes by himself. */
  callForHelp(client: Client): void {
    const fight = this.findFight(client);
    const { role } = client;
    if (!fight || !role?.guild || this.calls.has(role.id)) return;
    this.calls.set(role.id, fight.boss);
    this.tellGuild(role.guild.id);
    this.game.world.after(HELPER_COMES_MS, () => {
      if (this.findFight(client) !== fight) return;
      fight.addSupporter(fight.addFighter(HELPER).id, role.id);
      fight.tellPlayers();
    });
  }

  private endCall({ role }: Client): void {
    if (role && this.calls.delete(role.id) && role.guild) this.tellGuild(role.guild.id);
  }

  /** Sends the calls of a guild to all its players. Runs when a call has begun or ended. */
  private tellGuild(guildId: number): void {
    for (const { id, guild } of this.game.players()) {
      const client = guild?.id === guildId ? this.game.clientOf(id) : undefined;
      if (client) this.sendCalls(client);
    }
  }

  /** Sends the calls of the player's guild. */
  sendCalls(client: Client): void {
    const calls = client.role?.guild ? this.listCalls(client.role.guild.id) : [];
    client.send(Commands.C2707, (bytes) => {
      bytes.writeInt32(calls.length);
      for (const { id, level, job, boss, x, y, name } of calls) {
        bytes.writeInt32(id).writeInt32(level).writeInt32(job).writeInt32(boss.scene);
        bytes.writeInt32(x).writeInt32(y).writeUTFString(name);
      }
    });
  }

  private listCalls(guildId: number) {
    const ofComputerPlayer = this.isDead(CALLER.boss)
      ? []
      : [{ ...CALLER, x: BOSS_PLACE.x, y: BOSS_PLACE.y }];
    const ofPlayers = [...this.calls].flatMap(([id, boss]) => {
      const caller = this.game.clientOf(id)?.role;
      return caller?.guild?.id === guildId ? [{ ...caller, boss }] : [];
    });
    return [...ofComputerPlayer, ...ofPlayers];
  }
}

/** How a fight has ended for one player. Returns a code of `Outcome`. */
function findOutcome(playerId: number, fight: WorldBossFight): number {
  if (fight.isSupporter(playerId)) return Outcome.noResult;
  return fight.ownerId === playerId ? Outcome.owned : Outcome.notOwned;
}

function rewardsFor(outcome: number, boss: WorldBoss): readonly Amount[] {
  if (outcome === Outcome.owned) return boss.forOwner;
  return outcome === Outcome.notOwned ? boss.forOthers : [];
}
