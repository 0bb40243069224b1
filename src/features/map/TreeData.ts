import type { SceneNpcPro, SScenePortInfo } from '../../figures/records';

/** A place in the lists of a map: somebody to talk to, or a portal. */
export class NodeData {
  constructor(
    readonly icon: string,
    readonly text: string,
    readonly info: SceneNpcPro | SScenePortInfo,
  ) {}
}

/** A group of such places. */
export class TreeData {
  constructor(
    readonly text: string,
    readonly datas: readonly NodeData[],
    readonly icon = '',
  ) {}
}
