import {
  CanvasTextPipe,
  CanvasTextSystem,
  Container,
  extensions,
  Matrix,
  Sprite,
  Text,
  type Texture,
} from 'pixi.js';

import { FlatNode, SheetMovie } from '../../src/engine';
import { SceneUnit } from '../../src/figures/SceneUnit';
import { TextField } from '../../src/toolkit';

extensions.add(CanvasTextSystem, CanvasTextPipe);

/** Where copies are added, and the original node that corresponds to it. */
interface Target {
  layer: Container;
  original: Container;
}

/**
 * A copy of everything that a map shows, made of plain sprites and texts of the renderer: one container for each figure,
 * and in it one node for each picture and text. It is the fastest way to show the same.
 */
export class BareCrowd {
  readonly layer = new Container();
  private readonly figures: { copy: Container; original: SceneUnit }[] = [];
  private readonly movies: { copy: Sprite; original: SheetMovie }[] = [];

  constructor(scene: Container) {
    this.layer.pivot.copyFrom(scene.pivot);
    this.copy(scene, { layer: this.layer, original: scene });
  }

  /** Takes over the present positions and pictures of the map. */
  update(): void {
    for (const { copy, original } of this.figures) copy.position.copyFrom(original.position);
    for (const { copy, original } of this.movies) copy.texture = original.texture;
  }

  private copy(node: Container, outer: Target): void {
    if (!node.visible) return;
    if (node instanceof TextField) {
      this.copyText(node, outer);
      return;
    }
    const target = node instanceof SceneUnit ? this.addFigure(node, outer) : outer;
    this.copyPicture(node, target);
    const children = node instanceof FlatNode ? [node.content] : node.children;
    for (const child of children) this.copy(child, target);
  }

  private addFigure(original: SceneUnit, { layer }: Target): Target {
    const copy = layer.addChild(new Container());
    this.figures.push({ copy, original });
    return { layer: copy, original };
  }

  private copyText(node: TextField, target: Target): void {
    if (!node.text) return;
    const text = new Text({ text: node.text, style: { fontSize: node.fontSize, fill: node.color } });
    this.add(text, node, target);
  }

  private copyPicture(node: Container, target: Target): void {
    const { texture } = node as { texture?: Texture };
    const hasPicture = texture !== undefined && texture.width > 1;
    if (!hasPicture) return;
    const copy = new Sprite(texture);
    this.add(copy, node, target);
    if (node instanceof SheetMovie) this.movies.push({ copy, original: node });
  }

  /** Adds a copy at the same place as the original. */
  private add(copy: Container, node: Container, { layer, original }: Target): void {
    const toTarget = original.getGlobalTransform(new Matrix()).invert();
    copy.setFromMatrix(toTarget.append(node.getGlobalTransform(new Matrix())));
    layer.addChild(copy);
  }
}
