import { ConfigData, type Table } from '../core/ConfigData';
import { GameEvent } from '../core/events/GameEvent';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { type DisplayNode, Drawing } from '../engine';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { isFlagFightMode } from '../model/map/mapKinds';
import { SettingModel } from '../model/settings/SettingModel';
import { type Component, ENDLESS, Packages } from '../toolkit';
import { AREA_H, AREA_W } from './HookArea';
import { lead } from './lead';

declare module '../core/ConfigData' {
  interface ConfigTables {
    FlagFightCoo: Table<{ coordinate: [column: number, row: number] }>;
  }
}

const FLAG_FIGHT = 'FlagFight';
const { gridWidth, gridHeight } = GConst;

/** What is drawn on the ground: the hunting area, the field of a flag fight, and the cells for testers. */
export class GroundMarks {
  private area: Drawing | null = null;
  private grid: Drawing | null = null;
  private field: Component | null = null;
  /** The side that leads: 0 none, 1 red, 2 blue. */
  private leader = 0;

  constructor(private readonly floor: DisplayNode) {}

  start(): void {
    Observer.ins().register(MyselfEvent.ONHOOK_CHANGE, this, this.onOnhookChange);
    Observer.ins().register(GameEvent.COMMAND_OPEN_FLAG_FIGHT, this, this.onFlagFight);
    this.onOnhookChange();
    this.checkField();
  }

  reset(): void {
    Observer.ins().offAllCaller(this);
    this.area?.removeSelf();
    this.drawGrid(false);
    this.dropField();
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

  private checkField(): void {
    if (!isFlagFightMode()) return;
    Packages.load([FLAG_FIGHT], (ok) => {
      if (!ok || this.field || !isFlagFightMode()) return;
      const field = Packages.create(`ui://${FLAG_FIGHT}/RectPanel`) as Component | null;
      const [column, row] = ConfigData.ins().FlagFightCoo[1]?.coordinate ?? [0, 0];
      if (!field) return;
      field.position.set(column * gridWidth, row * gridHeight);
      this.field = this.floor.addChild(field);
    });
  }

  private dropField(): void {
    this.field?.dispose();
    this.field = null;
    this.leader = 0;
  }

  /** The field takes the colour of the side with more people on it. */
  private onFlagFight({
    red_team_num: red,
    blue_team_num: blue,
  }: {
    red_team_num: number;
    blue_team_num: number;
  }): void {
    const { field } = this;
    const page = field?.getController('c1');
    if (!field || !page) return;
    const leader = red === blue ? 0 : red > blue ? 1 : 2;
    page.selectedIndex = leader;
    if (leader === this.leader) return;
    this.leader = leader;
    for (const [side, name] of [
      [1, 't1'],
      [2, 't2'],
    ] as const) {
      const light = field.getTransition(name);
      if (side === leader) light?.play({ times: ENDLESS });
      else light?.stop();
    }
  }
}

function drawArea(): Drawing {
  const across = AREA_W * gridWidth;
  const down = AREA_H * gridHeight;
  const area = new Drawing()
    .ellipse(0, 0, across, down)
    .stroke({ width: 2, color: 0x000000, alpha: 0.3 })
    .ellipse(0, 0, across - 2, down - 2)
    .fill({ color: 0x00ff00, alpha: 0.06 })
    .stroke({ width: 2, color: 0x00ff00, alpha: 0.7 });
  area.touchable = false;
  return area;
}
