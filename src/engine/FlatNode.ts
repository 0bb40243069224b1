import {
  type Batch,
  type Batcher,
  type BLEND_MODES,
  Container,
  type DefaultBatchableMeshElement,
  type DestroyOptions,
  ExtensionType,
  extensions,
  type InstructionSet,
  type Matrix,
  NineSliceGeometry,
  NineSliceSprite,
  type Renderer,
  RenderGroup,
  Sprite,
  Texture,
  updateRenderGroupTransforms,
  ViewContainer,
} from 'pixi.js';
import { tellDisplay } from './display';

/** Sliced pictures are measured with it, one after the other. */
const slices = new NineSliceGeometry();
const QUAD = [0, 1, 2, 0, 2, 3];
const LINES = [0, 1, 2, 3];
const EDGES = [0, 3];

/** Pictures of the branch that follow each other on one texture, in the branch's own units. */
class Part implements DefaultBatchableMeshElement {
  readonly batcherName = 'default';
  readonly topology = 'triangle-list';
  readonly packAsQuad = false;
  readonly attributeOffset = 0;
  readonly indexOffset = 0;
  readonly roundPixels = 0;
  readonly blendMode: BLEND_MODES;
  readonly texture: Texture;
  /** The tint without the transparency of whoever carries the branch, and with it. */
  readonly own: number;
  color: number;
  positions = new Float32Array(0);
  uvs = new Float32Array(0);
  indices = new Uint32Array(0);
  attributeSize = 0;
  indexSize = 0;
  // The batch's own notes.
  _textureId = 0;
  _attributeStart = 0;
  _indexStart = 0;
  _batcher = null as unknown as Batcher;
  _batch = null as unknown as Batch;

  private readonly points: number[] = [];
  private readonly corners: number[] = [];
  private readonly order: number[] = [];

  constructor(
    view: Sprite | NineSliceSprite,
    /** Where the branch stands on the stage. */
    readonly transform: Matrix,
  ) {
    this.texture = view.texture;
    this.blendMode = view.groupBlendMode;
    this.own = this.color = view.groupColorAlpha;
  }

  /** Whether a picture can be drawn along with these. */
  takes({ texture, groupColorAlpha, groupBlendMode }: Sprite | NineSliceSprite): boolean {
    return (
      texture.source === this.texture.source &&
      groupColorAlpha === this.own &&
      groupBlendMode === this.blendMode
    );
  }

  add(view: Sprite | NineSliceSprite): void {
    const { texture, groupTransform: place } = view;
    if (view instanceof Sprite) {
      const first = this.points.length / 2;
      const { minX, minY, maxX, maxY } = view.visualBounds;
      const { x0, y0, x1, y1, x2, y2, x3, y3 } = texture.uvs;
      this.put([minX, minY, maxX, minY, maxX, maxY, minX, maxY], place);
      this.corners.push(x0, y0, x1, y1, x2, y2, x3, y3);
      for (const index of QUAD) this.order.push(first + index);
      return;
    }
    slices.update(view);
    const uvs = texture.textureMatrix.multiplyUvs(slices.uvs, new Float32Array(slices.uvs.length));
    // What isn't stretched that way needs no cuts: most bars have their pictures' own height.
    const columns = view.width === texture.width ? EDGES : LINES;
    const rows = view.height === texture.height ? EDGES : LINES;
    this.addGrid(columns, rows, slices.positions, uvs, place);
  }

  /** All pictures are there. */
  finish(): void {
    this.positions = new Float32Array(this.points);
    this.uvs = new Float32Array(this.corners);
    this.indices = new Uint32Array(this.order);
    this.attributeSize = this.points.length / 2;
    this.indexSize = this.order.length;
  }

  /** Adds some of the lines of a sliced picture. */
  private addGrid(
    columns: readonly number[],
    rows: readonly number[],
    points: ArrayLike<number>,
    uvs: ArrayLike<number>,
    place: Matrix,
  ): void {
    const { length: across } = columns;
    rows.forEach((row, y) => {
      columns.forEach((column, x) => {
        const at = (row * LINES.length + column) * 2;
        const here = this.points.length / 2;
        this.put([points[at], points[at + 1]], place);
        this.corners.push(uvs[at], uvs[at + 1]);
        // The cell up and to the left is complete.
        if (x > 0 && y > 0)
          this.order.push(here - across - 1, here - across, here, here - across - 1, here, here - 1);
      });
    });
  }

  private put(points: ArrayLike<number>, { a, b, c, d, tx, ty }: Matrix): void {
    for (let i = 0; i < points.length; i += 2) {
      const [x, y] = [points[i], points[i + 1]];
      this.points.push(a * x + c * y + tx, b * x + d * y + ty);
    }
  }
}

/** Hears of every change within a branch, where a renderer would only take note of it. */
class Watch extends RenderGroup {
  constructor(private readonly changed: () => void) {
    super();
  }

  override addChild(child: Container): void {
    super.addChild(child);
    this.changed();
  }

  override removeChild(child: Container): void {
    super.removeChild(child);
    this.changed();
  }

  override onChildUpdate(child: Container): void {
    super.onChildUpdate(child);
    this.changed();
  }

  override onChildViewUpdate(child: Container): void {
    super.onChildViewUpdate(child);
    this.changed();
  }

  /** Brings the places of all nodes up to date, and from now on hears of the next change. */
  settle(): void {
    const { list, index } = this.childrenRenderablesToUpdate;
    for (let i = 0; i < index; i++) (list[i] as ViewContainer).didViewUpdate = false;
    this.childrenRenderablesToUpdate.index = 0;
    updateRenderGroupTransforms(this);
  }
}

/**
 * Shows a branch that moves about as a whole and seldom changes inside, as a figure's head bar does. The
 * renderer doesn't walk its nodes: it gets the list of their pictures, gathered anew after a change. So it
 * costs what the pictures do, however many nodes hold them. Masks and filters in it have no effect.
 */
export class FlatNode extends ViewContainer {
  override readonly renderPipeId = 'flat';
  override readonly batched = true;
  /** Holds the branch. */
  readonly content: Container;

  private readonly top = new Container();
  private readonly watch = new Watch(() => this.onChanged());
  private parts: Part[] = [];
  private isStale = true;
  private shownAlpha = 1;

  constructor() {
    super({});
    const { top } = this;
    top.renderGroup = this.watch;
    this.watch.init(top);
    // The way up is there for whoever asks for the stage; the way down isn't, so that the renderer stays out.
    top.parent = this;
    this.content = top.addChild(new Container());
    for (const type of ['shown', 'hidden'] as const)
      this.listen(type, this, () => tellDisplay(this.content, type));
  }

  get needsGathering(): boolean {
    return this.isStale;
  }

  /** The branch's pictures, as transparent as the node. */
  get pictures(): readonly Part[] {
    if (this.groupAlpha !== this.shownAlpha) {
      this.shownAlpha = this.groupAlpha;
      for (const part of this.parts) {
        const alpha = Math.round((part.own >>> 24) * this.groupAlpha);
        part.color = (part.own & 0xffffff) + (alpha << 24);
      }
    }
    return this.parts;
  }

  /** Lists the pictures anew. */
  gather(): void {
    this.watch.settle();
    this.parts = [];
    this.shownAlpha = 1;
    this.add(this.content);
    for (const part of this.parts) part.finish();
    this.isStale = false;
  }

  override destroy(options?: DestroyOptions): void {
    this.parts = [];
    this.top.destroy(options);
    super.destroy(options);
  }

  protected override updateBounds(): void {
    const { minX, minY, maxX, maxY } = this.top.getLocalBounds();
    this._bounds.set(minX, minY, maxX, maxY);
  }

  private onChanged(): void {
    if (this.isStale) return;
    this.isStale = true;
    this.onViewUpdate();
  }

  private add(node: Container): void {
    // Masks are drawn by whoever they cover.
    if (node.globalDisplayStatus < 7 || !node.includeInBuild) return;
    // A view that changed before it came here would never tell of its next change.
    if (node instanceof ViewContainer) node.didViewUpdate = false;
    if (node instanceof Sprite || node instanceof NineSliceSprite) this.addPicture(node);
    else if (node instanceof ViewContainer)
      console.warn(`a flat node doesn't show a ${node.constructor.name}`);
    for (const child of node.children) this.add(child);
  }

  private addPicture(view: Sprite | NineSliceSprite): void {
    if (view.texture === Texture.EMPTY) return;
    let part = this.parts[this.parts.length - 1];
    if (!part?.takes(view)) {
      part = new Part(view, this.groupTransform);
      this.parts.push(part);
    }
    part.add(view);
  }
}

/** Hands the pictures of flat nodes to the renderer. */
class FlatPipe {
  static readonly extension = { type: [ExtensionType.WebGLPipes], name: 'flat' };

  constructor(private readonly renderer: Renderer) {}

  addRenderable(node: FlatNode, instructions: InstructionSet): void {
    const { batch } = this.renderer.renderPipes;
    if (node.needsGathering) node.gather();
    for (const part of node.pictures) batch.addToBatch(part, instructions);
  }

  updateRenderable(node: FlatNode): void {
    for (const part of node.pictures) part._batcher.updateElement(part);
  }

  /** Whether the renderer must build its lists anew. */
  validateRenderable(node: FlatNode): boolean {
    return node.needsGathering;
  }

  destroy(): void {}
}

extensions.add(FlatPipe);
