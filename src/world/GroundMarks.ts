import { ConfigData, type Table } from '../core/ConfigData';
import { GameEvent } from '../core/events/GameEvent';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { type DisplayNode, Drawing } from '../engine';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { isFlagFightMode } from '../model/map/mapKinds';
import { SettingModel } from '../model/settings/SettingModel';
import { type Component, ENDLESS, Packages, type Transition } from '../toolkit';
import { AREA_H, AREA_W } from './HookArea';
import { lead } from './lead';

declare module '../core/ConfigData' {
  interface ConfigTables {
    /** Place of the field in a flag fight: the cell of its upper left corner. */
    FlagFightCoo: Table<{ coordinate: [column: number, row: number] }>;
  }
}

/** Package of the layouts for the flag fight. */
const FLAG_FIGHT = 'FlagFight';
const { gridWidth, gridHeight } = GConst;

/** The leading side of a flag fight; also the page of the field that shows its colour. */
enum Leader {
  none = 0,
  red = 1,
  blue = 2,
}

/**
 * Marks on the ground: the area of the automatic fight, the field of a flag fight, and a grid of cells for
 * testers.
 */
export class GroundMarks {
  /** The circle around the area of the automatic fight. */
  private area: Drawing | null = null;
  private grid: Drawing | null = null;
  /** The field of the flag fight. */
  private field: Component | null = null;
  private leader = Leader.none;

  constructor(private readonly floor: DisplayNode) {}

  start(): void {
    Observer.ins().register(MyselfEvent.ONHOOK_CHANGE, this, this.onOnhookChange);
    Observer.ins().register(GameEvent.COMMAND_OPEN_FLAG_FIGHT, this, this.onFlagFight);
    this.onOnhookChange();
    this.loadField();
  }

  reset(): void {
    Observer.ins().offAllCaller(this);
    this.area?.removeSelf();
    this.drawGrid(false);
    this.removeField();
  }

  onOnhookChange(): void {
    if (!lead.isRunning || !SettingModel.ins().data.areaOnHook) {
      this.area?.removeSelf();
      return;
    }
    this.area ??= drawArea();
    const { x, y } = ZelMapUtil.toLocal(lead.area.middle);
    this.area.position.set(x, y);
    this.floor.addChild(this.area);
  }

  get hasGrid(): boolean {
    return this.grid !== null;
  }

  drawGrid(on: boolean): void {
    if (!on) {
      this.grid?.destroy();
      this.grid = null;
    } else if (!this.grid) {
      const { mapWidth, mapHeight } = GConst;
      this.grid = new Drawing();
      for (let x = 0; x <= mapWidth; x += gridWidth) this.grid.moveTo(x, 0).lineTo(x, mapHeight);
      for (let y = 0; y <= mapHeight; y += gridHeight) this.grid.moveTo(0, y).lineTo(mapWidth, y);
      this.grid.stroke({ width: 1, color: '#0ECC05' });
      this.floor.addChildAt(this.grid, 0);
    }
  }

  /** Shows the field on the map of the flag fight, when its layout has loaded. */
  private loadField(): void {
    if (!isFlagFightMode()) return;
    Packages.load([FLAG_FIGHT], (ok) => {
      // The player may have left the map meanwhile.
      if (ok && !this.field && isFlagFightMode()) this.showField();
    });
  }

  private showField(): void {
    const field = Packages.create(`ui://${FLAG_FIGHT}/RectPanel`) as Component | null;
    if (!field) return;
    const [column, row] = ConfigData.ins().FlagFightCoo[1]?.coordinate ?? [0, 0];
    field.position.set(column * gridWidth, row * gridHeight);
    this.field = this.floor.addChild(field);
  }

  private removeField(): void {
    this.field?.dispose();
    this.field = null;
    this.leader = Leader.none;
  }

  /** Gives the field the colour of the side that has more players on it. */
  private onFlagFight(teams: PlayersOnField): void {
    const { field } = this;
    const colourPage = field?.getController('c1');
    if (!field || !colourPage) return;
    const leader = findLeader(teams);
    colourPage.selectedIndex = leader;
    if (leader === this.leader) return;
    this.leader = leader;
    lightUp(field.getTransition('t1'), leader === Leader.red);
    lightUp(field.getTransition('t2'), leader === Leader.blue);
  }
}

/** How many players of each side stand on the field. */
interface PlayersOnField {
  red_team_num: number;
  blue_team_num: number;
}

function findLeader({ red_team_num: red, blue_team_num: blue }: PlayersOnField): Leader {
  if (red === blue) return Leader.none;
  return red > blue ? Leader.red : Leader.blue;
}

function lightUp(light: Transition | null | undefined, on: boolean): void {
  if (on) light?.play({ times: ENDLESS });
  else light?.stop();
}

function drawArea(): Drawing {
  const halfWidth = AREA_W * gridWidth;
  const halfHeight = AREA_H * gridHeight;
  const area = new Drawing()
    .ellipse(0, 0, halfWidth, halfHeight)
    .stroke({ width: 2, color: 0x000000, alpha: 0.3 })
    .ellipse(0, 0, halfWidth - 2, halfHeight - 2)
    .fill({ color: 0x00ff00, alpha: 0.06 })
    .stroke({ width: 2, color: 0x00ff00, alpha: 0.7 });
  area.touchable = false;
  return area;
}
