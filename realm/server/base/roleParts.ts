import type { Role, RolePart } from './records';

/** What the running features add to each role. */
export const roleParts = new Set<RolePart>();

/** Calls the function `key` of all features for a role, and merges the records that they return. */
export function gather(role: Role, key: 'fields' | 'daily' | 'looks' | 'record'): object {
  const all = {};
  for (const part of roleParts) Object.assign(all, part[key]?.(role));
  return all;
}
