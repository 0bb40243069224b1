import { AnimaType } from '../core/kinds';
import {
  SceneBasePro,
  SceneCollectPro,
  SceneMonsterPro,
  ScenePlayerPro,
  SSceneHeroVO,
  SScenePetVO,
} from '../figures/records';
import { neighbours } from '../model/neighbours';
import type { GameByteArray } from '../net/GameByteArray';

/** Reads the record of somebody who appears; nothing for kinds without a body. */
export function readAppear(payload: GameByteArray): SceneBasePro | null {
  const head = {
    id: payload.readUint32(),
    x: payload.readUint16(),
    y: payload.readUint16(),
    dir: payload.readByte(),
    type: payload.readByte() as AnimaType,
  };
  if (head.type === AnimaType.MagicMonster) return null;
  const record = (BODIES[head.type] ?? readPlain)(payload, head.type);
  record.copyBasePro(head);
  return record;
}

type Read = (payload: GameByteArray, kind: AnimaType) => SceneBasePro;

const BODIES: Partial<Record<AnimaType, Read>> = {
  [AnimaType.Player]: readPlayer,
  [AnimaType.Monster]: readMonster,
  [AnimaType.SceneHero]: readHero,
  [AnimaType.Pet]: readPet,
  [AnimaType.Collection]: readCollection,
};

function readPlayer(payload: GameByteArray): ScenePlayerPro {
  const record = new ScenePlayerPro();
  record.state = payload.readByte();
  record.moveState = payload.readUint32();
  record.hp = payload.readUint32();
  record.maxhp = payload.readUint32();
  record.level = payload.readUint16();
  record.sex = payload.readByte();
  record.job = payload.readByte();
  record.name = payload.readUTFString();
  record.clothtid = payload.readUint32();
  record.swordid = payload.readUint32();
  record.shieldid = payload.readUint32();
  record.footprintid = payload.readUint32();
  record.titleId = payload.readUint32();
  record.dragonid = payload.readUint32();
  record.hatid = payload.readUint32();
  record.group = payload.readByte();
  record.groupid = payload.readUint32();
  record.faction = payload.readUTFString();
  record.guildid = payload.readUint32();
  record.color = payload.readByte();
  readTail(record, payload);
  return record;
}

/** Fields that older servers leave out, from the end on. */
const TAIL = [
  'mp1',
  'maxmp1',
  'mp',
  'maxmp',
  'viplevel',
  'cardid',
  'movespeed',
  'attackSpeed',
  'attackSpeedSub',
  'serverId',
  'zsLevel',
  'sardo',
  'mount',
  'flagteam',
  'meritorious',
  'job_blend',
] as const satisfies (keyof ScenePlayerPro)[];
const FIRST_SIGNED = TAIL.indexOf('attackSpeedSub');

function readTail(record: ScenePlayerPro, payload: GameByteArray): void {
  for (const [i, field] of TAIL.entries()) {
    const width = field === 'viplevel' ? 1 : 4;
    if (payload.bytesAvailable < width) return;
    if (width === 1) record[field] = payload.readUint8();
    else record[field] = i < FIRST_SIGNED ? payload.readUint32() : payload.readInt32();
  }
}

function readMonster(payload: GameByteArray): SceneMonsterPro {
  const record = new SceneMonsterPro();
  record.state = payload.readByte();
  record.moveState = payload.readUint32();
  record.hp = payload.readUint32();
  record.maxhp = payload.readUint32();
  record.name = payload.readUTFString();
  record.clothtid = payload.readUint32();
  record.swordid = payload.readUint32();
  record.bosstype = payload.readUint32();
  record.isBoss = record.bosstype > 0;
  record.level = payload.readUint16();
  record.ownerId = payload.readUint32();
  record.entry = payload.readUint32();
  record.monsterhealthnum = payload.readUint32();
  record.belongId = payload.readUint32();
  record.movespeed = payload.readUint32();
  record.yaoShuangDunId = payload.readUint32();
  record.yaoShuangDunTime = payload.readUint32();
  return record;
}

/** Built like a monster's, whose own fields it skips. */
function readHero(payload: GameByteArray): SSceneHeroVO {
  const body = readMonster(payload);
  const record = new SSceneHeroVO();
  const { state, moveState, hp, maxhp, name, clothtid, swordid, level, ownerId, entry, movespeed } = body;
  Object.assign(record, {
    state,
    moveState,
    hp,
    maxhp,
    name,
    clothtid,
    swordid,
    level,
    ownerId,
    entry,
    movespeed,
  });
  record.heroEnId = payload.readUint32();
  record.heroStar = payload.readUint32();
  record.attackSpeed = payload.readUint32();
  return record;
}

function readPet(payload: GameByteArray): SScenePetVO {
  const record = new SScenePetVO();
  record.heroId = payload.readUint32();
  record.state = payload.readByte();
  record.moveState = payload.readUint32();
  record.ispet2 = payload.readByte();
  record.entry = payload.readUint16();
  record.hp = payload.readUint32();
  record.maxhp = payload.readUint32();
  record.level = payload.readUint32();
  payload.readInt16();
  payload.readUTFString();
  record.skinId = payload.readUint32();
  record.clothtid = payload.readUint16();
  record.swordid = payload.readUint16();
  record.team = payload.readByte();
  record.guildid = payload.readUint32();
  payload.readUint16();
  payload.readUint32();
  payload.readUint32();
  record.ownerId = payload.readUint32();
  record.ownerFactionId = payload.readUint32();
  record.name = neighbours.companion.getPetName(record.clothtid);
  return record;
}

function readCollection(payload: GameByteArray): SceneCollectPro {
  const record = new SceneCollectPro();
  record.entry = payload.readUint16();
  record.name = payload.readUTFString();
  record.digtime = payload.readUint32();
  return record;
}

function readPlain(payload: GameByteArray, kind: AnimaType): SceneBasePro {
  const record = new SceneBasePro(kind);
  record.resID = payload.readUint16();
  record.name = payload.readUTFString();
  return record;
}
