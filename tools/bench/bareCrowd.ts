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

/**
 * What a scene shows, as plain sprites and texts of the renderer: one node for each figure, and in it one for
 * each picture and text. It follows the scene by the shortest loops that do it.
 */
export class BareCrowd {
  readonly layer = new Container();
  private readonly figures: [Container, SceneUnit][] = [];
  private readonly movies: [Sprite, SheetMovie][] = [];
  sprites = 0;
  texts = 0;

  constructor(scene: Container) {
    this.layer.pivot.copyFrom(scene.pivot);
    this.copy(scene, this.layer, scene);
  }

  follow(): void {
    for (const [figure, { position }] of this.figures) figure.position.copyFrom(position);
    for (const [sprite, movie] of this.movies) sprite.texture = movie.texture;
  }

  private copy(node: Container, layer: Container, around: Container): void {
    if (!node.visible) return;
    let to = layer;
    let from = around;
    if (node instanceof SceneUnit) {
      to = layer.addChild(new Container());
      from = node;
      this.figures.push([to, node]);
    }
    if (node instanceof TextField) {
      if (node.text)
        this.put(
          new Text({ text: node.text, style: { fontSize: node.fontSize, fill: node.color } }),
          node,
          to,
          from,
        );
      return;
    }
    const { texture } = node as { texture?: Texture };
    if (texture && texture.width > 1) {
      const sprite = this.put(new Sprite(texture), node, to, from);
      if (node instanceof SheetMovie) this.movies.push([sprite, node]);
    }
    for (const child of node instanceof FlatNode ? [node.content] : node.children) this.copy(child, to, from);
  }

  private put<T extends Container>(copy: T, node: Container, to: Container, from: Container): T {
    if (copy instanceof Text) this.texts++;
    else this.sprites++;
    copy.setFromMatrix(
      from.getGlobalTransform(new Matrix()).invert().append(node.getGlobalTransform(new Matrix())),
    );
    return to.addChild(copy);
  }
}
