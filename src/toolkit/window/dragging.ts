import { type DisplayNode, Pointer, type PointerInfo, Stage } from '../../engine';
import { PictureLoader } from '../PictureLoader';
import { dragging, type UiObject } from '../UiObject';
import { Root } from './Root';

const DRAG_START = 4;

interface Drag {
  object: UiObject;
  from: { x: number; y: number };
  grip: { x: number; y: number };
  moving: boolean;
}

let current: Drag | null = null;

/** Moves an object with the pointer until the release, within its bounds. Raises 'dragStart', 'drag', 'dragEnd'. */
function dragObject(object: UiObject, info: PointerInfo): void {
  const around = object.parent;
  if (!around) return;
  const from = around.fromStage(info.stageX, info.stageY);
  current = { object, from, grip: { x: from.x - object.x, y: from.y - object.y }, moving: false };
  Stage.root.listen('move', dragObject, onMove).listen('up', dragObject, onUp);
}

function onMove({ stageX, stageY }: PointerInfo): void {
  if (!current?.object.parent) return;
  const { object, from, grip } = current;
  const at = current.object.parent.fromStage(stageX, stageY);
  if (!current.moving) {
    if (Math.hypot(at.x - from.x, at.y - from.y) < Pointer.slack(DRAG_START)) return;
    current.moving = true;
    object.raise('dragStart', object);
  }
  moveWithin(object, at.x - grip.x, at.y - grip.y);
  object.raise('drag', object);
}

/** Moves an object as far as its bounds allow, or as it stays on the stage. */
export function moveWithin(object: UiObject, x: number, y: number): void {
  const { width, height } = Stage;
  const bounds = object.dragBounds ?? { ...object.parent?.fromStage(0, 0), width, height };
  const { x: left = 0, y: top = 0 } = bounds;
  const within = (at: number, start: number, room: number) =>
    Math.round(Math.min(Math.max(at, start), start + Math.max(room, 0)));
  object.setXY(within(x, left, bounds.width - object.width), within(y, top, bounds.height - object.height));
}

function onUp(): void {
  Stage.root.unlistenAll(dragObject);
  const moved = current?.moving ? current.object : null;
  current = null;
  moved?.raise('dragEnd', moved);
}

dragging.begin = dragObject;

/** What an object gets that something was dropped on. */
export interface DropInfo<T = unknown> {
  payload: T;
  source: DisplayNode;
  stageX: number;
  stageY: number;
}

/** Carries an icon with a payload under the pointer; the release raises 'drop' on what lies there. */
class DragAgentService {
  private readonly icon = new PictureLoader();
  private carried: { source: DisplayNode; payload: unknown } | null = null;

  constructor() {
    this.icon.touchable = false;
    this.icon.auto = true;
  }

  start(source: DisplayNode, iconUrl: string, payload: unknown): void {
    this.cancel();
    this.carried = { source, payload };
    this.icon.url = iconUrl;
    Root.addChild(this.icon);
    this.follow();
    Stage.root.listen('move', this, this.follow).listen('up', this, this.drop);
  }

  cancel(): void {
    this.carried = null;
    this.icon.removeSelf();
    Stage.root.unlistenAll(this);
  }

  private follow(): void {
    this.icon.setXY(Stage.pointerX - this.icon.width / 2, Stage.pointerY - this.icon.height / 2);
  }

  private drop({ stageX, stageY }: PointerInfo): void {
    const { carried } = this;
    this.cancel();
    if (!carried) return;
    const info: DropInfo = { ...carried, stageX, stageY };
    let node: DisplayNode | null = Pointer.nodeAt(stageX, stageY);
    while (node && !node.hasListener('drop')) node = node.parent;
    if (node) node.raise('drop', info);
    else carried.source.raise('dropNowhere', info);
  }
}

export const DragAgent = new DragAgentService();
