import type { Looks } from './appear';
import type { BagItem } from './bag';
import type { Role } from './roles';

/** What a feature adds to every role. It declares its fields by merging them into `Role`. */
export interface RolePart {
  /** Its fields as they begin; roles that were saved before the feature came get them too. */
  fields?(role: Role): Partial<Role>;
  /** Fields that begin anew each day. */
  daily?(role: Role): Partial<Role>;
  /** What it adds to an attribute, by its column. */
  bonus?(role: Role, column: string): number;
  /** Gives a new thing what chance wills. */
  make?(item: BagItem): void;
  /** What others see of it. */
  looks?(role: Role): Partial<Looks>;
  /** Further keys of the client's role record. */
  record?(role: Role): Record<string, unknown>;
}

/** The parts that the running features have added. */
export const roleParts = new Set<RolePart>();

/** What all parts say of a role in one way, as one record. */
export function gather(role: Role, key: 'fields' | 'daily' | 'looks' | 'record'): object {
  const all = {};
  for (const part of roleParts) Object.assign(all, part[key]?.(role));
  return all;
}
