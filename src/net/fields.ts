import type { GameByteArray } from './GameByteArray';

/** The kinds of fields: their size in bytes (of a string, only its length), and how they are read and written. */
const KINDS = {
  i8: { size: 1, read: 'readByte', write: 'writeByte' },
  u8: { size: 1, read: 'readUint8', write: 'writeUint8' },
  i16: { size: 2, read: 'readInt16', write: 'writeInt16' },
  u16: { size: 2, read: 'readUint16', write: 'writeUint16' },
  i32: { size: 4, read: 'readInt32', write: 'writeInt32' },
  u32: { size: 4, read: 'readUint32', write: 'writeUint32' },
  str: { size: 2, read: 'readUTFString', write: 'writeUTFString' },
} as const;

type Kind = keyof typeof KINDS;

/** The type of one field: `'u32:id'` gives `{ id: number }`. */
type Field<One extends string, Missing> = One extends `${Kind}:-`
  ? object
  : One extends `str:${infer Name}`
    ? { [Key in Name]: string | Missing }
    : One extends `${Kind}:${infer Name}`
      ? { [Key in Name]: number | Missing }
      : never;

/**
 * The type of a record that is described by a list of fields: `'u32:id str:name u8:-'` gives `{ id: number; name:
 * string }`. Fields with the name `-` are read but not stored. `Missing` is the type of fields that have no value yet.
 *
 * The client reads and the practice server writes with the same lists. So a test that should find a wrong list must
 * write the bytes itself.
 */
export type Fields<List extends string, Missing = never> = string extends List
  ? object
  : List extends `${infer One} ${infer Rest}`
    ? Field<One, Missing> & Fields<Rest, Missing>
    : Field<List, Missing>;

type ParsedFields = readonly (readonly [kind: Kind, name: string])[];

/** The lists that `parse` has read before, by their text. */
const parsed = new Map<string, ParsedFields>();

function parse(list: string): ParsedFields {
  let fields = parsed.get(list);
  if (!fields) {
    fields = list.split(' ').map((field) => field.split(':') as [Kind, string]);
    parsed.set(list, fields);
  }
  return fields;
}

/** Reads fields into `record`, or into a new record. */
export function readFields<List extends string, Into extends Fields<List, undefined> = Fields<List>>(
  payload: GameByteArray,
  list: List,
  record = {} as Into,
): Into {
  const values = record as Record<string, string | number>;
  for (const [kind, name] of parse(list)) {
    const value = payload[KINDS[kind].read]();
    if (name !== '-') values[name] = value;
  }
  return record;
}

/**
 * Reads the last fields of a packet. Older servers don't send all of them: missing fields aren't changed in `record`.
 */
export function readOptionalFields<List extends string, Into extends Fields<List, undefined>>(
  payload: GameByteArray,
  list: List,
  record: Into,
): Into {
  const values = record as Record<string, string | number>;
  for (const [kind, name] of parse(list)) {
    const { size, read } = KINDS[kind];
    if (payload.bytesAvailable < size) break;
    values[name] = payload[read]();
  }
  return record;
}

/** Writes the fields of a record. A missing number becomes 0, a missing string ''. */
export function writeFields<List extends string>(
  payload: GameByteArray,
  list: List,
  record: Partial<Fields<List>>,
): GameByteArray {
  const values = record as Readonly<Record<string, string | number | undefined>>;
  for (const [kind, name] of parse(list)) {
    if (kind === 'str') payload.writeUTFString(`${values[name] ?? ''}`);
    else payload[KINDS[kind].write](Number(values[name] ?? 0));
  }
  return payload;
}
