import { DisplayNode } from '../../engine';
import type { Cell } from '../../grid/AStar';
import { MapMark } from './MapMark';
import { ICONS, MarkKind, SCALE } from './marks';

interface MarkOptions {
  /** Draws the mark above all others. Without this, it is drawn below them. */
  onTop?: boolean;
  /** Name of the picture, if it isn't the usual one of the kind. */
  icon?: string;
}

/** The marks of one small map. Each is found by its kind and a key, mostly the id of an object. */
export class MapMarks extends DisplayNode {
  private readonly marks = new Map<string, MapMark>();
  /** The scale of each mark. It makes up for the scale of the map, so that marks have the same size on every map. */
  private markScale = 1 / SCALE;

  constructor(private readonly toLocal_: (cell: Readonly<Cell>) => Readonly<Cell>) {
    super();
    this.touchable = false;
  }

  /** The scale at which the window shows the magnified map. It is less than 1 if the map would be too large. */
  set zoom(value: number) {
    this.markScale = 1 / (SCALE * value);
    for (const mark of this.children) mark.scale.set(this.markScale);
  }

  get(kind: MarkKind, key: number | string): MapMark | undefined {
    return this.marks.get(`${kind}:${key}`);
  }

  /** Adds a mark and returns it. Returns null if the mark exists already. */
  add(kind: MarkKind, key: number | string, cell: Readonly<Cell>, options: MarkOptions = {}): MapMark | null {
    if (this.get(kind, key)) return null;
    const mark = this.put(
      MapMark.take().show(options.icon ?? ICONS[kind], kind === MarkKind.TYPE_PORT),
      cell,
      options.onTop,
    );
    this.marks.set(`${kind}:${key}`, mark);
    return mark;
  }

  /** Shows a mark that the caller keeps and removes himself. */
  put(mark: MapMark, cell: Readonly<Cell>, onTop = false): MapMark {
    this.move(mark, cell);
    mark.scale.set(this.markScale);
    if (onTop) this.addChild(mark);
    else this.addChildAt(mark, 0);
    return mark;
  }

  move(mark: MapMark, cell: Readonly<Cell>): void {
    const { x, y } = this.toLocal_(cell);
    mark.position.set(x, y);
  }

  remove(kind: MarkKind, key: number | string): void {
    this.get(kind, key)?.recycle();
    this.marks.delete(`${kind}:${key}`);
  }

  /** Removes the marks of the given kinds whose keys aren't in `keys`. */
  keepOnly(kinds: readonly MarkKind[], keys: ReadonlySet<string>): void {
    for (const name of [...this.marks.keys()]) {
      const [kind, key] = name.split(':');
      if (kinds.includes(Number(kind)) && !keys.has(key)) this.remove(Number(kind), key);
    }
  }

  clear(): void {
    for (const mark of this.marks.values()) mark.recycle();
    this.marks.clear();
  }
}
