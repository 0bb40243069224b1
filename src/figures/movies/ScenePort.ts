import { AnimaType } from '../../core/kinds';
import { PoolAnimation } from '../PoolAnimation';
import type { SScenePortInfo } from '../records';
import { NamedMovie } from './NamedMovie';

/** Upper end of the picture, in pixels from the middle of the cell. */
const TOP = -100;

/** A portal to another map. */
export class ScenePort extends NamedMovie {
  declare info: SScenePortInfo | null;

  constructor() {
    super(AnimaType.Port, TOP);
  }

  override setInfo(record: SScenePortInfo): void {
    super.setInfo(record);
    this.updateHead();
    this.updatePos();
    this.play(true);
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    ScenePort: ScenePort;
  }
}

PoolAnimation.register('ScenePort', ScenePort);
