import { AnimaType } from '../../core/kinds';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { SceneEffectPro, type StageLook } from './statics';

/** The data of a skill's effect. Each `SkillEffMovie` has one, and keeps it in the pool. */
export class SceneSkillEffPro extends SceneEffectPro {
  info: StageLook | null = null;

  constructor() {
    super(AnimaType.Skill);
  }

  override get look(): number {
    return this.info?.r ?? 0;
  }

  override getClothFileName(): string {
    const { info, dir } = this;
    if (!info) return '';
    return info.n > 1 ? `${info.r}_${AvatarResUtil.ins().changeFiveDir(dir)}` : `${info.r}`;
  }
}
