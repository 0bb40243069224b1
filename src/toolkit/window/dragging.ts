import { type DisplayNode, Pointer, type PointerInfo, type Spot, Stage } from '../../engine';
import { PictureLoader } from '../PictureLoader';
import { dragging, type UiObject } from '../UiObject';
import { Root } from './Root';

/** How many pixels the pointer must move before the object does. */
const DRAG_DISTANCE = 4;

/** An object that is being dragged. Points are in the units of its parent. */
interface Drag {
  object: UiObject;
  /** Where the pointer was pressed. */
  start: Spot;
  /** Distance from the object's place to the pointer. */
  grip: Spot;
  /** Whether the pointer has moved far enough. */
  moving: boolean;
}

let current: Drag | null = null;

/** Moves an object with the pointer until the release. Raises 'dragStart', 'drag' and 'dragEnd' on the object. */
function beginDrag(object: UiObject, info: PointerInfo): void {
  const { parent } = object;
  if (!parent) return;
  const start = parent.fromStage(info.stageX, info.stageY);
  current = { object, start, grip: { x: start.x - object.x, y: start.y - object.y }, moving: false };
  Stage.root.listen('move', beginDrag, onMove).listen('up', beginDrag, onUp);
}

function onMove({ stageX, stageY }: PointerInfo): void {
  if (!current?.object.parent) return;
  const { object, start, grip } = current;
  const { x, y } = current.object.parent.fromStage(stageX, stageY);
  if (!current.moving) {
    if (Math.hypot(x - start.x, y - start.y) < Pointer.dragDistance(DRAG_DISTANCE)) return;
    current.moving = true;
    object.raise('dragStart', object);
  }
  moveWithin(object, x - grip.x, y - grip.y);
  object.raise('drag', object);
}

function onUp(): void {
  Stage.root.unlistenAll(beginDrag);
  const moved = current?.moving ? current.object : null;
  current = null;
  moved?.raise('dragEnd', moved);
}

dragging.begin = beginDrag;

/** Moves an object, but not out of its `dragBounds` or, without them, out of the stage. */
export function moveWithin(object: UiObject, x: number, y: number): void {
  const bounds = object.dragBounds ?? {
    ...object.parent?.fromStage(0, 0),
    width: Stage.width,
    height: Stage.height,
  };
  const { x: left = 0, y: top = 0 } = bounds;
  const limit = (value: number, start: number, space: number) =>
    Math.round(Math.min(Math.max(value, start), start + Math.max(space, 0)));
  object.setXY(limit(x, left, bounds.width - object.width), limit(y, top, bounds.height - object.height));
}

/** Passed to listeners of 'drop' on the object under the pointer. */
export interface DropInfo<T = unknown> {
  payload: T;
  /** The object from which the icon was dragged. */
  source: DisplayNode;
  stageX: number;
  stageY: number;
}

/**
 * Carries an icon with the pointer, for example an item from one slot to another. At the release, 'drop' is
 * raised on the object under the pointer. If no object there listens to it, 'dropNowhere' is raised on the source.
 */
class DragAgentService {
  private readonly icon = new PictureLoader();
  private carried: { source: DisplayNode; payload: unknown } | null = null;

  constructor() {
    this.icon.touchable = false;
    this.icon.auto = true;
  }

  /** `payload` is any value that the object under the release needs, for example the item. */
  start(source: DisplayNode, iconUrl: string, payload: unknown): void {
    this.cancel();
    this.carried = { source, payload };
    this.icon.url = iconUrl;
    Root.addChild(this.icon);
    this.followPointer();
    Stage.root.listen('move', this, this.followPointer).listen('up', this, this.drop);
  }

  /** Ends the drag without any event. */
  cancel(): void {
    this.carried = null;
    this.icon.removeSelf();
    Stage.root.unlistenAll(this);
  }

  private followPointer(): void {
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
