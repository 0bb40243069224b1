import { strFromU8, unzipSync } from 'fflate';

/** Reads all tables from their archive. They are in its first JSON file. */
export function readTables(archive: ArrayBuffer): Record<string, unknown> {
  const files = unzipSync(new Uint8Array(archive), { filter: ({ name }) => name.endsWith('json') });
  const [first] = Object.values(files);
  if (!first) throw new Error('no tables in the archive');
  return JSON.parse(strFromU8(first));
}
