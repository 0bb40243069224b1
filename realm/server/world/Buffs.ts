import { Commands } from '../../../src/net/Commands';
import { type Buff, buffs } from '../../content/tables/buffs';
import type { Client } from '../base/Client';
import type { World } from './World';

interface Running {
  buff: Buff;
  endsAt: number;
  /** Who has laid it; 0 for nobody. */
  by: number;
}

const SECOND = 1000;

/** What lasts on players and monsters for a while. */
export class Buffs {
  private readonly running = new Map<number, Running[]>();

  constructor(
    private readonly world: World,
    /** Takes hit points, or gives them, for whoever has laid it. */
    private readonly change: (id: number, life: number, by: number) => void,
  ) {
    world.events.on('appear', (client, id) => this.tellAll(client, id));
  }

  /** The whole list of one; nothing when there is none. */
  tellAll(client: Client, id: number): void {
    const list = this.running.get(id) ?? [];
    if (list.length === 0) return;
    client.send(Commands.C1618, (bytes) => {
      bytes.writeUint16(list.length).writeUint32(id);
      for (const { buff, endsAt } of list)
        bytes
          .writeUint32(buff.id)
          .writeInt32(endsAt - Date.now())
          .writeInt32(0);
    });
  }

  add(id: number, buffId: number, ms: number, by = 0): void {
    const buff = buffs.find((one) => one.id === buffId);
    // A blow that lays one may have been the last.
    if (!buff || !this.world.isAlive(id)) return;
    const list = this.running.get(id) ?? [];
    const known = list.find((one) => one.buff === buff);
    const one = Object.assign(known ?? { buff }, { endsAt: Date.now() + ms, by });
    if (!known) list.push(one);
    this.running.set(id, list);
    this.world.tellViewers(id, Commands.C1619, (bytes) =>
      bytes.writeUint32(id).writeUint32(buffId).writeInt32(ms).writeInt32(0).writeInt32(0),
    );
    if (buff.states) this.tellStates(id);
    if (!known) this.world.after(SECOND, () => this.tick(id, one));
  }

  remove(id: number, buffId: number): void {
    const list = this.running.get(id) ?? [];
    const rest = list.filter(({ buff }) => buff.id !== buffId);
    if (rest.length === list.length) return;
    if (rest.length > 0) this.running.set(id, rest);
    else this.running.delete(id);
    this.world.tellViewers(id, Commands.C1620, (bytes) => bytes.writeUint32(id).writeUint32(buffId));
    this.tellStates(id);
  }

  clear(id: number): void {
    for (const { buff } of this.running.get(id) ?? []) this.remove(id, buff.id);
  }

  /** Bits of all that keeps somebody from acting. */
  statesOf(id: number): number {
    return (this.running.get(id) ?? []).reduce((bits, { buff }) => bits | (buff.states ?? 0), 0);
  }

  has(id: number, buffId: number): boolean {
    return this.running.get(id)?.some(({ buff }) => buff.id === buffId) ?? false;
  }

  /** The part of a blow that they let through. */
  throughGuards(id: number): number {
    return (this.running.get(id) ?? []).reduce((part, { buff }) => part * (1 - (buff.guards ?? 0) / 100), 1);
  }

  private tellStates(id: number): void {
    const states = this.statesOf(id);
    this.world.tellViewers(id, Commands.C1611, (bytes) => bytes.writeUint32(id).writeUint32(states));
  }

  /** Works on whom it lies, until it ends. */
  private tick(id: number, one: Running): void {
    if (!this.running.get(id)?.includes(one)) return;
    const { buff, endsAt, by } = one;
    if (endsAt <= Date.now()) {
      this.remove(id, buff.id);
      return;
    }
    if (buff.life) this.change(id, buff.life, by);
    this.world.after(Math.min(SECOND, endsAt - Date.now()), () => this.tick(id, one));
  }
}
