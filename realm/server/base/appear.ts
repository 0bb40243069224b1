import { AnimaType as Kind } from '../../../src/core/kinds';
import type { GameByteArray } from '../../../src/net/GameByteArray';

/** What may be seen of somebody besides name, place and strength; the keys are those of the client's records. */
export interface Looks {
  clothtid: number;
  swordid: number;
  shieldid: number;
  hatid: number;
  titleId: number;
  /** Effect of the wardrobe. */
  dragonid: number;
  /** Soul card. */
  cardid: number;
  mount: number;
  /** Official rank, shown over the name. */
  meritorious: number;
  viplevel: number;
  sardo: number;
  /** Merged second job. */
  job_blend: number;
  /** Index of the name's colour. */
  color: number;
  /** 1 for who leads a team. */
  group: number;
  groupid: number;
  faction: string;
  guildid: number;
  flagteam: number;
  job: number;
  sex: number;
  state: number;
  /** Bits of the states that keep somebody from acting. */
  moveState: number;
  movespeed: number;
  attackSpeed: number;
  /** Row of the table of creatures or collectables. */
  entry: number;
  ownerId: number;
  belongId: number;
  bosstype: number;
  monsterhealthnum: number;
  /** Branded shield, and the second until which it is broken. */
  yaoShuangDunId: number;
  yaoShuangDunTime: number;
  heroEnId: number;
  heroStar: number;
  resID: number;
  digtime: number;
}

export interface Appearing extends Partial<Looks> {
  id: number;
  kind: Kind;
  x: number;
  y: number;
  dir: number;
  name: string;
  level: number;
  hp: number;
  maxhp: number;
}

const WRITERS = {
  i8: (bytes: GameByteArray, value: number) => bytes.writeByte(value),
  u8: (bytes: GameByteArray, value: number) => bytes.writeUint8(value),
  u16: (bytes: GameByteArray, value: number) => bytes.writeUint16(value),
  i32: (bytes: GameByteArray, value: number) => bytes.writeInt32(value),
  u32: (bytes: GameByteArray, value: number) => bytes.writeUint32(value),
};

/** Fields that aren't 0 or empty when nothing is known of them. */
const DEFAULTS: Record<string, number> = { movespeed: 450, monsterhealthnum: 1, mp: 100, maxmp: 100 };

const LIFE = 'i8:state u32:moveState u32:hp u32:maxhp';
const BEAST = `${LIFE} str:name u32:clothtid u32:swordid u32:bosstype u16:level u32:ownerId u32:entry \
u32:monsterhealthnum u32:belongId u32:movespeed u32:yaoShuangDunId u32:yaoShuangDunTime`;
const OTHER = 'u16:resID str:name';

/** Fields after the head, by kind. */
const LAYOUTS: Partial<Record<Kind, string>> = {
  [Kind.Player]: `${LIFE} u16:level i8:sex i8:job str:name u32:clothtid u32:swordid u32:shieldid u32:footprintid \
u32:titleId u32:dragonid u32:hatid i8:group u32:groupid str:faction u32:guildid i8:color u32:mp1 u32:maxmp1 u32:mp \
u32:maxmp u8:viplevel u32:cardid u32:movespeed u32:attackSpeed i32:attackSpeedSub i32:serverId i32:zsLevel i32:sardo \
i32:mount i32:flagteam i32:meritorious i32:job_blend`,
  [Kind.Monster]: BEAST,
  [Kind.SceneHero]: `${BEAST} u32:heroEnId u32:heroStar u32:attackSpeed`,
  [Kind.Pet]: `u32:heroId i8:state u32:moveState i8:- u16:entry u32:hp u32:maxhp u32:level i8:- i8:- str:name u32:skinId \
u16:clothtid u16:swordid i8:team u32:guildid u16:- u32:mp1 u32:maxmp1 u32:ownerId u32:ownerFactionId`,
  [Kind.Collection]: 'u16:entry str:name u32:digtime',
};

function writeFields(bytes: GameByteArray, layout: string, record: object): void {
  const values = record as Record<string, number | string | undefined>;
  for (const field of layout.split(' ')) {
    const [type, name] = field.split(':');
    if (type === 'str') bytes.writeUTFString(`${values[name] ?? ''}`);
    else WRITERS[type as keyof typeof WRITERS](bytes, Number(values[name] ?? DEFAULTS[name] ?? 0));
  }
}

/** The record with which something comes into view. */
export function writeAppearing(bytes: GameByteArray, one: Appearing): void {
  writeFields(bytes, 'u32:id u16:x u16:y i8:dir i8:kind', one);
  writeFields(bytes, LAYOUTS[one.kind] ?? OTHER, one);
}

/** A drop on the ground. */
export interface Drop {
  id: number;
  itemId: number;
  num: number;
  scene: number;
  x: number;
  y: number;
  /** Cell that it flies from. */
  tx: number;
  ty: number;
  /** Whose it is, and the second from which it is everybody's. */
  belong: number;
  belongTime: number;
  /** Who left it; nobody for what was laid down. */
  monster?: string;
}

export const writeDrop = (bytes: GameByteArray, drop: Drop): void =>
  writeFields(
    bytes,
    'u32:id u32:itemId u16:x u16:y u32:num i8:level u16:effId u32:belong u32:belongTime u32:serverId u32:guildId \
u32:groupId i8:bindTag u32:tx u32:ty',
    drop,
  );
