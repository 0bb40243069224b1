import type { Role, RolePart } from './records';

/** The parts that the running features have added. */
export const roleParts = new Set<RolePart>();

/** What all parts say of a role in one way, as one record. */
export function gather(role: Role, key: 'fields' | 'daily' | 'looks' | 'record'): object {
  const all = {};
  for (const part of roleParts) Object.assign(all, part[key]?.(role));
  return all;
}
