import { BaseClass } from '../core/BaseClass';
import { ConfigData, type Table } from '../core/ConfigData';
import { GConst } from '../core/GConst';
import type { Rect } from '../engine';
import {
  type CreatureNpcRow,
  type SceneBasePro,
  SceneNpcPro,
  SScenePortInfo,
  type WorldMapJumpRow,
} from '../scene/records';
import { SceneAvatar } from '../scene/SceneAvatar';
import type { SceneAssets } from './SceneAssets';

declare module '../core/ConfigData' {
  interface ConfigTables {
    CreatureNpc: Table<CreatureNpcRow>;
    WorldMapJump: Table<WorldMapJumpRow>;
  }
}

/** What stands on the maps from the start: the server never sends it, the tables tell. */
export class ClientMovieManager extends BaseClass {
  private npcs?: Map<number, SceneNpcPro[]>;
  private ports?: Map<number, SScenePortInfo[]>;

  getNpcsBySceneId(scene = GConst.curSceneId): readonly SceneNpcPro[] {
    this.npcs ??= group(Object.values(ConfigData.ins.CreatureNpc), (row) => [row.map, new SceneNpcPro(row)]);
    return this.npcs.get(scene) ?? [];
  }

  getPortsBySceneId(scene = GConst.curSceneId): readonly SScenePortInfo[] {
    return this.getSceneTransit(scene) ?? [];
  }

  getSceneTransit(scene: number): readonly SScenePortInfo[] | undefined {
    this.ports ??= group(Object.values(ConfigData.ins.WorldMapJump), (row) => [
      row.screenId,
      new SScenePortInfo(row),
    ]);
    return this.ports.get(scene);
  }

  getPortByToSceneId(scene: number): SScenePortInfo | undefined {
    return this.getPortsBySceneId().find(({ toSceneid }) => toSceneid === scene);
  }

  getPortAt(x: number, y: number): SScenePortInfo | undefined {
    return this.getPortsBySceneId().find((port) => port.x === x && port.y === y);
  }

  /** Places what lies in the view, in cells, and takes away what doesn't. */
  onRectChange(view: Rect, assets: SceneAssets): void {
    const show = (record: SceneBasePro, height?: number) => {
      const { id, type, x, y } = record;
      const isSeen = x >= view.x && y >= view.y && x < view.x + view.width && y < view.y + view.height;
      if (!isSeen) assets.removeObj(id, type);
      else if (!assets.getObj(id, type)) assets.addObj(new SceneAvatar(record, height));
    };
    for (const npc of this.getNpcsBySceneId()) show(npc, npc.info.topY);
    for (const port of this.getPortsBySceneId()) show(port);
  }
}

function group<Row, Item>(rows: Row[], read: (row: Row) => [key: number, item: Item]): Map<number, Item[]> {
  const groups = new Map<number, Item[]>();
  for (const row of rows) {
    const [key, item] = read(row);
    const list = groups.get(key);
    if (list) list.push(item);
    else groups.set(key, [item]);
  }
  return groups;
}
