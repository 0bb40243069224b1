import type { GameByteArray } from './GameByteArray';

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

type Field<One extends string, Missing> = One extends `${Kind}:-`
  ? object
  : One extends `str:${infer Name}`
    ? { [Key in Name]: string | Missing }
    : One extends `${Kind}:${infer Name}`
      ? { [Key in Name]: number | Missing }
      : never;

/**
 * What a packet tells, by the list of its fields in their order: `'u32:id str:name u8:-'`. A field without a
 * name is passed over. Client and practice realm share the list, so tests write the bytes by hand.
 */
export type Fields<List extends string, Missing = never> = string extends List
  ? object
  : List extends `${infer One} ${infer Rest}`
    ? Field<One, Missing> & Fields<Rest, Missing>
    : Field<List, Missing>;

const parsed = new Map<string, readonly (readonly [kind: Kind, name: string])[]>();

function parse(list: string): readonly (readonly [kind: Kind, name: string])[] {
  let fields = parsed.get(list);
  if (!fields) {
    fields = list.split(' ').map((field) => field.split(':') as [Kind, string]);
    parsed.set(list, fields);
  }
  return fields;
}

/** Reads the fields that come next, into a record or as one. */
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

/** Reads the last fields as far as the packet has them: older servers leave some out. */
export function readTail<List extends string, Into extends Fields<List, undefined>>(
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

/** Writes a record; what it doesn't have is 0 or empty. */
export function writeFields<List extends string>(
  payload: GameByteArray,
  list: List,
  record: Partial<Fields<List>>,
): GameByteArray {
  const values = record as Readonly<Record<string, string | number | undefined>>;
  for (const [kind, name] of parse(list))
    if (kind === 'str') payload.writeUTFString(`${values[name] ?? ''}`);
    else payload[KINDS[kind].write](Number(values[name] ?? 0));
  return payload;
}
