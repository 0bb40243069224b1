import { ConfigData, type Table } from '../core/ConfigData';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { serverNow } from '../core/serverDate';
import type { BuffEntry } from '../figures/records';
import { SkillEvent } from '../model/skill/SkillEvent';
import { SkillModel } from '../model/skill/SkillModel';
import type { GameByteArray } from '../net/GameByteArray';
import { BaseSceneManager } from './BaseSceneManager';

declare module '../core/ConfigData' {
  interface ConfigTables {
    /** Buffs that give the own player another shape with its own skill, by the buff's id. */
    CiYou: Table<{ skill: number }>;
  }
}

const buffEntry = (id: number, milliseconds: number): BuffEntry => [
  id,
  milliseconds,
  milliseconds / 1000 + serverNow(),
];

/** Reads all buffs of a player or monster. An empty list changes nothing. */
export function readBuffList(payload: GameByteArray): void {
  const count = payload.readUint16();
  if (count === 0) return;
  const fighterId = payload.readUint32();
  const buffs: BuffEntry[] = [];
  for (let i = 0; i < count; i++) {
    buffs.push(buffEntry(payload.readUint32(), payload.readInt32()));
    // Skips a value that the client doesn't use.
    payload.readInt32();
  }
  const avatar = BaseSceneManager.assets.getAvatarFight(fighterId);
  if (avatar?.info) {
    avatar.info.buffList = buffs;
    avatar.updateBuffList();
  }
  if (fighterId !== GConst.MYID) return;
  for (const [buff, milliseconds] of buffs) SkillModel.ins().upBuffList(buff, milliseconds, true);
  Observer.ins().notify(SkillEvent.BUFF_UPDATE);
}

/** Reads a buff that a player or monster has got, or that lasts longer now. */
export function readAddedBuff(payload: GameByteArray): void {
  const fighterId = payload.readUint32();
  const buff = payload.readUint32();
  const milliseconds = payload.readInt32();
  const firstValue = payload.readInt32();
  const secondValue = payload.readInt32();
  const avatar = BaseSceneManager.assets.getAvatarFight(fighterId);
  if (avatar?.info) {
    avatar.info.buffList = withBuff(avatar.info.buffList ?? [], buffEntry(buff, milliseconds));
    avatar.handBuff(buff, milliseconds, true);
    Observer.ins().notify(SkillEvent.BUFF_ALL_UPDATE);
  }
  if (fighterId !== GConst.MYID) return;
  SkillModel.ins().upBuffList(buff, milliseconds, true, firstValue, secondValue);
  Observer.ins().notify(SkillEvent.BUFF_UPDATE);
  if (ConfigData.ins().CiYou[buff]) Observer.ins().notify(SkillEvent.ADD_MOSHEN_UPDATE, [true]);
}

/** Reads a buff that a player or monster has lost. */
export function readRemovedBuff(payload: GameByteArray): void {
  const fighterId = payload.readUint32();
  const buff = payload.readUint32();
  const avatar = BaseSceneManager.assets.getAvatarFight(fighterId);
  if (avatar?.info?.buffList) {
    avatar.info.buffList = avatar.info.buffList.filter(([id]) => id !== buff);
    avatar.handBuff(buff, 0, false);
    Observer.ins().notify(SkillEvent.BUFF_ALL_UPDATE);
  }
  if (fighterId !== GConst.MYID) return;
  SkillModel.ins().upBuffList(buff, 0, false, 0);
  Observer.ins().notify(SkillEvent.BUFF_UPDATE);
}

/** A copy of the list with a buff added, or put in the place of its old entry. */
function withBuff(buffs: readonly BuffEntry[], entry: BuffEntry): BuffEntry[] {
  const index = buffs.findIndex(([id]) => id === entry[0]);
  if (index < 0) return [...buffs, entry];
  const copy = [...buffs];
  copy[index] = entry;
  return copy;
}
