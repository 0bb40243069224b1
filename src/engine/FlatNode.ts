import {
  BatchableMesh,
  BatchableSprite,
  Container,
  type DestroyOptions,
  ExtensionType,
  extensions,
  type InstructionSet,
  Matrix,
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

/** A picture of the branch: where it stands there, and where that is on the stage. */
interface Part {
  element: BatchableSprite | BatchableMesh;
  inside: Matrix;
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

  /** Lists the pictures anew. */
  gather(): void {
    this.content.alpha = this.groupAlpha;
    this.watch.settle();
    this.parts = [];
    this.add(this.content);
    this.isStale = false;
  }

  /** The pictures at their places of this frame. */
  place(): readonly Part[] {
    if (this.content.alpha !== this.groupAlpha) this.fade();
    for (const { element, inside } of this.parts) element.transform.appendFrom(inside, this.groupTransform);
    return this.parts;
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

  /** A half transparent figure has a half transparent bar; that changes no picture. */
  private fade(): void {
    const { isStale } = this;
    this.isStale = true;
    this.content.alpha = this.groupAlpha;
    this.watch.settle();
    this.isStale = isStale;
  }

  private add(node: Container): void {
    // Masks are drawn by whoever they cover.
    if (node.globalDisplayStatus < 7 || !node.includeInBuild) return;
    // A view that changed before it came here would never tell of its next change.
    if (node instanceof ViewContainer) node.didViewUpdate = false;
    const element = node instanceof ViewContainer ? elementOf(node) : null;
    if (element) this.parts.push({ element, inside: node.groupTransform });
    for (const child of node.children) this.add(child);
  }
}

function elementOf(view: ViewContainer): Part['element'] | null {
  if (view instanceof Sprite) {
    if (view.texture === Texture.EMPTY) return null;
    const { texture, visualBounds: bounds } = view;
    return Object.assign(new BatchableSprite(), {
      renderable: view,
      texture,
      bounds,
      transform: new Matrix(),
    });
  }
  if (!(view instanceof NineSliceSprite)) {
    console.warn(`a flat node doesn't show a ${view.constructor.name}`);
    return null;
  }
  const geometry = new NineSliceGeometry();
  geometry.update(view);
  const mesh = Object.assign(new BatchableMesh(), { renderable: view, geometry, transform: new Matrix() });
  mesh.setTexture(view.texture);
  return mesh;
}

/** Hands the pictures of flat nodes to the renderer. */
class FlatPipe {
  static readonly extension = { type: [ExtensionType.WebGLPipes], name: 'flat' };

  constructor(private readonly renderer: Renderer) {}

  addRenderable(node: FlatNode, instructions: InstructionSet): void {
    const { batch } = this.renderer.renderPipes;
    if (node.needsGathering) node.gather();
    for (const { element } of node.place()) batch.addToBatch(element, instructions);
  }

  updateRenderable(node: FlatNode): void {
    for (const { element } of node.place()) element._batcher.updateElement(element);
  }

  /** Whether the renderer must build its lists anew. */
  validateRenderable(node: FlatNode): boolean {
    return node.needsGathering;
  }

  destroy(): void {}
}

extensions.add(FlatPipe);
