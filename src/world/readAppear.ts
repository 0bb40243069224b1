import { AnimaType } from '../core/kinds';
import {
  SceneBasePro,
  SceneCollectPro,
  SceneMonsterPro,
  ScenePlayerPro,
  SSceneHeroVO,
  SScenePetVO,
} from '../figures/records';
import { PetModel } from '../model/companion/PetModel';
import { readFields, readOptionalFields } from '../net/fields';
import type { GameByteArray } from '../net/GameByteArray';
import { COLLECTION, HEAD, HERO, MONSTER, PET, PLAIN, PLAYER, PLAYER_TAIL } from './appearFields';

/** Reads the record of an object that appears. Returns null for kinds that aren't shown. */
export function readAppear(payload: GameByteArray): SceneBasePro | null {
  const head = readFields(payload, HEAD);
  if (head.type === AnimaType.MagicMonster) return null;
  const record =
    BODIES[head.type as AnimaType]?.(payload) ?? readFields(payload, PLAIN, new SceneBasePro(head.type));
  record.copyBasePro(head);
  return record;
}

/**
 * Reads what follows the head of the record, by kind. Kinds that are missing here have the fields `PLAIN`.
 */
const BODIES: Partial<Record<AnimaType, (payload: GameByteArray) => SceneBasePro>> = {
  [AnimaType.Player]: (payload) =>
    readOptionalFields(payload, PLAYER_TAIL, readFields(payload, PLAYER, new ScenePlayerPro())),
  [AnimaType.Monster](payload) {
    const record = readFields(payload, MONSTER, new SceneMonsterPro());
    record.isBoss = record.bosstype > 0;
    return record;
  },
  [AnimaType.SceneHero]: (payload) => readFields(payload, HERO, new SSceneHeroVO()),
  [AnimaType.Pet](payload) {
    const record = readFields(payload, PET, new SScenePetVO());
    record.name = PetModel.ins().getPetName(record.clothtid);
    return record;
  },
  [AnimaType.Collection]: (payload) => readFields(payload, COLLECTION, new SceneCollectPro()),
};
