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
import { raiseInBranch } from './display';

/** All flags of `globalDisplayStatus` are set: the node and all nodes around it are visible. */
const VISIBLE = 0b111;

/** Computes the corners of one nine-part picture after the other. */
const nineParts = new NineSliceGeometry();
/** The two triangles of a plain picture, as numbers of its corners. */
const QUAD = [0, 1, 2, 0, 2, 3];
/** A nine-part picture has four lines of points in each direction. */
const LINES = [0, 1, 2, 3];
/** The first and last of these lines: enough where the picture isn't stretched. */
const OUTER_LINES = [0, 3];

/** Pictures of a branch that share a texture and follow each other. The renderer draws them as one element. */
class PictureGroup implements DefaultBatchableMeshElement {
  readonly batcherName = 'default';
  readonly topology = 'triangle-list';
  readonly packAsQuad = false;
  readonly attributeOffset = 0;
  readonly indexOffset = 0;
  readonly roundPixels = 0;
  readonly blendMode: BLEND_MODES;
  readonly texture: Texture;
  /** Tint and alpha of the pictures themselves. */
  readonly ownColor: number;
  /** Tint and alpha as drawn: `ownColor` with the alpha of the whole branch. */
  color: number;
  positions = new Float32Array(0);
  uvs = new Float32Array(0);
  indices = new Uint32Array(0);
  attributeSize = 0;
  indexSize = 0;
  // The renderer's batcher sets these members.
  _textureId = 0;
  _attributeStart = 0;
  _indexStart = 0;
  _batcher = null as unknown as Batcher;
  _batch = null as unknown as Batch;

  // These lists are filled until `finish` copies them into the arrays above.
  private readonly pointList: number[] = [];
  private readonly uvList: number[] = [];
  private readonly indexList: number[] = [];

  constructor(
    view: Sprite | NineSliceSprite,
    /** Position of the branch on the stage. */
    readonly transform: Matrix,
  ) {
    this.texture = view.texture;
    this.blendMode = view.groupBlendMode;
    this.ownColor = view.groupColorAlpha;
    this.color = view.groupColorAlpha;
  }

  /** Whether a picture can be drawn together with this group. */
  accepts({ texture, groupColorAlpha, groupBlendMode }: Sprite | NineSliceSprite): boolean {
    return (
      texture.source === this.texture.source &&
      groupColorAlpha === this.ownColor &&
      groupBlendMode === this.blendMode
    );
  }

  add(view: Sprite | NineSliceSprite): void {
    if (view instanceof Sprite) this.addPlain(view);
    else this.addNineParts(view);
  }

  /** Called after all pictures were added. */
  finish(): void {
    this.positions = new Float32Array(this.pointList);
    this.uvs = new Float32Array(this.uvList);
    this.indices = new Uint32Array(this.indexList);
    this.attributeSize = this.pointList.length / 2;
    this.indexSize = this.indexList.length;
  }

  private addPlain(view: Sprite): void {
    const first = this.pointList.length / 2;
    const { minX, minY, maxX, maxY } = view.visualBounds;
    const { x0, y0, x1, y1, x2, y2, x3, y3 } = view.texture.uvs;
    this.addPoints([minX, minY, maxX, minY, maxX, maxY, minX, maxY], view.groupTransform);
    this.uvList.push(x0, y0, x1, y1, x2, y2, x3, y3);
    for (const index of QUAD) this.indexList.push(first + index);
  }

  private addNineParts(view: NineSliceSprite): void {
    const { texture, groupTransform } = view;
    nineParts.update(view);
    const { positions } = nineParts;
    const uvs = texture.textureMatrix.multiplyUvs(nineParts.uvs, new Float32Array(nineParts.uvs.length));
    // Most bars are as high as their picture, so they need fewer points.
    const columns = view.width === texture.width ? OUTER_LINES : LINES;
    const rows = view.height === texture.height ? OUTER_LINES : LINES;
    const width = columns.length;
    for (const [y, row] of rows.entries()) {
      for (const [x, column] of columns.entries()) {
        const source = (row * LINES.length + column) * 2;
        const index = this.pointList.length / 2;
        this.addPoints([positions[source], positions[source + 1]], groupTransform);
        this.uvList.push(uvs[source], uvs[source + 1]);
        if (x === 0 || y === 0) continue;
        // This point completes the rectangle above and to the left of it.
        const above = index - width;
        this.indexList.push(above - 1, above, index, above - 1, index, index - 1);
      }
    }
  }

  private addPoints(points: ArrayLike<number>, { a, b, c, d, tx, ty }: Matrix): void {
    for (let i = 0; i < points.length; i += 2) {
      const x = points[i];
      const y = points[i + 1];
      this.pointList.push(a * x + c * y + tx, b * x + d * y + ty);
    }
  }
}

/**
 * Calls `onChange` at every change within a branch. An ordinary render group only remembers changes for the next frame.
 */
class WatchedGroup extends RenderGroup {
  constructor(private readonly onChange: () => void) {
    super();
  }

  override addChild(child: Container): void {
    super.addChild(child);
    this.onChange();
  }

  override removeChild(child: Container): void {
    super.removeChild(child);
    this.onChange();
  }

  override onChildUpdate(child: Container): void {
    super.onChildUpdate(child);
    this.onChange();
  }

  override onChildViewUpdate(child: Container): void {
    super.onChildViewUpdate(child);
    this.onChange();
  }

  /** Computes the positions of all changed nodes. Without this, later changes of these nodes wouldn't be reported. */
  updatePositions(): void {
    const { list, index } = this.childrenRenderablesToUpdate;
    for (let i = 0; i < index; i++) (list[i] as ViewContainer).didViewUpdate = false;
    this.childrenRenderablesToUpdate.index = 0;
    updateRenderGroupTransforms(this);
  }
}

/**
 * Shows a branch of many nodes that moves as a whole but rarely changes inside, for example a figure's head bar. The
 * renderer doesn't visit the nodes of the branch. It gets a list of their pictures, which is made again after a change.
 * So drawing costs only as much as the pictures do. Masks and filters within the branch have no effect.
 */
export class FlatNode extends ViewContainer {
  override readonly renderPipeId = 'flat';
  override readonly batched = true;
  /** The branch: add nodes here. */
  readonly content: Container;

  private readonly top = new Container();
  private readonly watchedGroup = new WatchedGroup(() => this.onChanged());
  private groups: PictureGroup[] = [];
  private isOutdated = true;
  /** The alpha that the groups' colours contain. */
  private shownAlpha = 1;

  constructor() {
    super({});
    const { top } = this;
    top.renderGroup = this.watchedGroup;
    this.watchedGroup.init(top);
    // `top` knows its parent, so that its nodes can find the stage. But it isn't among the parent's children, because
    // the renderer would visit it there.
    top.parent = this;
    this.content = top.addChild(new Container());
    for (const type of ['shown', 'hidden'] as const)
      this.listen(type, this, () => raiseInBranch(this.content, type));
  }

  /** Whether the branch has changed since `collectPictures`. */
  get needsCollecting(): boolean {
    return this.isOutdated;
  }

  /** The pictures of the branch, with the present alpha of this node. */
  get pictures(): readonly PictureGroup[] {
    if (this.groupAlpha !== this.shownAlpha) {
      this.shownAlpha = this.groupAlpha;
      for (const group of this.groups) {
        const alpha = Math.round((group.ownColor >>> 24) * this.groupAlpha);
        group.color = (group.ownColor & 0xffffff) + (alpha << 24);
      }
    }
    return this.groups;
  }

  collectPictures(): void {
    this.watchedGroup.updatePositions();
    this.groups = [];
    this.shownAlpha = 1;
    this.addBranch(this.content);
    for (const group of this.groups) group.finish();
    this.isOutdated = false;
  }

  override destroy(options?: DestroyOptions): void {
    this.groups = [];
    this.top.destroy(options);
    super.destroy(options);
  }

  protected override updateBounds(): void {
    const { minX, minY, maxX, maxY } = this.top.getLocalBounds();
    this._bounds.set(minX, minY, maxX, maxY);
  }

  private onChanged(): void {
    if (this.isOutdated) return;
    this.isOutdated = true;
    this.onViewUpdate();
  }

  private addBranch(node: Container): void {
    // Nodes that serve as masks aren't drawn themselves; `includeInBuild` is false for them.
    if (node.globalDisplayStatus < VISIBLE || !node.includeInBuild) return;
    // A node with this flag set wouldn't report its next change.
    if (node instanceof ViewContainer) node.didViewUpdate = false;
    if (node instanceof Sprite || node instanceof NineSliceSprite) this.addPicture(node);
    else if (node instanceof ViewContainer)
      console.warn(`a flat node doesn't show a ${node.constructor.name}`);
    for (const child of node.children) this.addBranch(child);
  }

  private addPicture(view: Sprite | NineSliceSprite): void {
    if (view.texture === Texture.EMPTY) return;
    let group = this.groups[this.groups.length - 1];
    if (!group?.accepts(view)) {
      group = new PictureGroup(view, this.groupTransform);
      this.groups.push(group);
    }
    group.add(view);
  }
}

/** The part of the renderer that draws flat nodes. */
class FlatPipe {
  static readonly extension = { type: [ExtensionType.WebGLPipes], name: 'flat' };

  constructor(private readonly renderer: Renderer) {}

  addRenderable(node: FlatNode, instructions: InstructionSet): void {
    const { batch } = this.renderer.renderPipes;
    if (node.needsCollecting) node.collectPictures();
    for (const group of node.pictures) batch.addToBatch(group, instructions);
  }

  updateRenderable(node: FlatNode): void {
    for (const group of node.pictures) group._batcher.updateElement(group);
  }

  /** Whether the renderer must make its list of drawing steps again. */
  validateRenderable(node: FlatNode): boolean {
    return node.needsCollecting;
  }

  destroy(): void {}
}

extensions.add(FlatPipe);
