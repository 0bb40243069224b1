import { DisplayNode, Sprite } from '../../engine';
import { Packages, splitAddress } from '../Packages';

/** A text whose characters are pictures of a package, for example damage numbers. */
export class ArtText extends DisplayNode {
  textWidth = 0;
  textHeight = 0;

  /** Shows a text. Characters without a picture are left out. `spacing` is added to the font's own. */
  show(text: string, fontUrl: string, spacing: number): void {
    const font = Packages.font(fontUrl);
    if (!font) Packages.warn(`no number art ${fontUrl}`);
    const { pack } = splitAddress(fontUrl);
    const gap = (font?.spacing ?? 0) + spacing;
    let x = 0;
    let used = 0;
    for (const character of text) {
      const picture = font?.glyphs[character];
      if (!picture) continue;
      const sprite = (this.children[used] as Sprite) ?? this.addChild(new Sprite());
      used++;
      sprite.texture = Packages.texture(`ui://${pack}/${picture}`);
      sprite.visible = true;
      sprite.x = x;
      x += sprite.texture.width + gap;
    }
    // Sprites of a longer text remain for the next one.
    for (let i = used; i < this.children.length; i++) this.children[i].visible = false;
    this.textWidth = used > 0 ? x - gap : 0;
    this.textHeight = font?.lineHeight ?? 0;
  }
}
