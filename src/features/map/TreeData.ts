import type { SceneNpcPro, SScenePortInfo } from '../../figures/records';

/** An NPC or portal in the lists of places. */
export class NodeData {
  constructor(
    /** Address of the icon. */
    readonly icon: string,
    readonly text: string,
    readonly info: SceneNpcPro | SScenePortInfo,
  ) {}
}

/** A group in the list of places, such as "NPCs". */
export class TreeData {
  constructor(
    readonly text: string,
    readonly datas: readonly NodeData[],
    /** Address of the icon; '' for none. */
    readonly icon = '',
  ) {}
}
