export { SceneBasePro } from './SceneBaseVO';
export { type BuffEntry, SceneCreaturePro } from './SceneCreaturePro';
export { SceneDropItem } from './SceneDropItem';
export { type CreatureProtoRow, SceneMonsterPro, SScenePetVO } from './SceneMonsterPro';
export { ScenePlayerPro } from './ScenePlayerPro';
export { SceneSkillEffPro } from './SceneSkillEffPro';
export { SSceneHeroVO } from './SSceneHeroVO';
export {
  type CreatureNpcRow,
  SceneCollectPro,
  SceneEffectPro,
  SceneNpcPro,
  SScenePortInfo,
  type StageLook,
  type WorldMapJumpRow,
} from './statics';
