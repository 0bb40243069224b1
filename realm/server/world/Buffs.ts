import { Commands } from '../../../src/net/Commands';
import { type Buff, buffs } from '../../content/tables/buffs';
import type { Client } from '../base/Client';
import type { World } from './World';

/** A buff on one player or monster. */
interface ActiveBuff {
  buff: Buff;
  /** Milliseconds since 1970. */
  endsAt: number;
  /** Id of the player or monster that has caused the buff; 0 for nobody. */
  by: number;
}

const SECOND = 1000;

/** The buffs of all players and monsters. */
export class Buffs {
  /** By the id of the player or monster. */
  private readonly active = new Map<number, ActiveBuff[]>();

  constructor(
    private readonly world: World,
    /** Changes the health of a player or monster; `health` is negative for a loss. */
    private readonly changeHealth: (id: number, health: number, by: number) => void,
  ) {
    world.events.on('appear', (client, id) => this.tellAll(client, id));
  }

  /** Sends all buffs of a player or monster to a client. Sends nothing if there are none. */
  tellAll(client: Client, id: number): void {
    const list = this.active.get(id) ?? [];
    if (list.length === 0) return;
    client.send(Commands.C1618, (bytes) => {
      bytes.writeUint16(list.length).writeUint32(id);
      for (const { buff, endsAt } of list) {
        bytes
          .writeUint32(buff.id)
          .writeInt32(endsAt - Date.now())
          .writeInt32(0);
      }
    });
  }

  /** Adds a buff for some milliseconds. If it is already active, it starts again. */
  add(id: number, buffId: number, ms: number, by = 0): void {
    const buff = buffs.find((one) => one.id === buffId);
    // The attack that causes the buff may have killed the target.
    if (!buff || !this.world.isAlive(id)) return;
    const list = this.active.get(id) ?? [];
    const known = list.find((one) => one.buff === buff);
    const entry = Object.assign(known ?? { buff }, { endsAt: Date.now() + ms, by });
    if (!known) list.push(entry);
    this.active.set(id, list);
    this.world.tellViewers(id, Commands.C1619, (bytes) =>
      bytes.writeUint32(id).writeUint32(buffId).writeInt32(ms).writeInt32(0).writeInt32(0),
    );
    if (buff.states) this.tellStates(id);
    if (!known) this.world.after(SECOND, () => this.tick(id, entry));
  }

  remove(id: number, buffId: number): void {
    const list = this.active.get(id) ?? [];
    const rest = list.filter(({ buff }) => buff.id !== buffId);
    if (rest.length === list.length) return;
    if (rest.length > 0) this.active.set(id, rest);
    else this.active.delete(id);
    this.world.tellViewers(id, Commands.C1620, (bytes) => bytes.writeUint32(id).writeUint32(buffId));
    this.tellStates(id);
  }

  clear(id: number): void {
    for (const { buff } of this.active.get(id) ?? []) this.remove(id, buff.id);
  }

  /** Bits of the states, such as dizzy or paralysed, that keep a player or monster from acting; 0 for none. */
  statesOf(id: number): number {
    return (this.active.get(id) ?? []).reduce((bits, { buff }) => bits | (buff.states ?? 0), 0);
  }

  has(id: number, buffId: number): boolean {
    return this.active.get(id)?.some(({ buff }) => buff.id === buffId) ?? false;
  }

  /** The share of damage that protective buffs let through: 1 without such a buff. */
  damageShare(id: number): number {
    return (this.active.get(id) ?? []).reduce((share, { buff }) => share * (1 - (buff.guards ?? 0) / 100), 1);
  }

  private tellStates(id: number): void {
    const states = this.statesOf(id);
    this.world.tellViewers(id, Commands.C1611, (bytes) => bytes.writeUint32(id).writeUint32(states));
  }

  /** Every second: changes the health, or removes the buff when its time is up. */
  private tick(id: number, entry: ActiveBuff): void {
    if (!this.active.get(id)?.includes(entry)) return;
    const { buff, endsAt, by } = entry;
    if (endsAt <= Date.now()) {
      this.remove(id, buff.id);
      return;
    }
    if (buff.life) this.changeHealth(id, buff.life, by);
    this.world.after(Math.min(SECOND, endsAt - Date.now()), () => this.tick(id, entry));
  }
}
