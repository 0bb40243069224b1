import { DisplayNode, Sprite } from '../../engine';
import { Packages, splitAddress } from '../Packages';

/** Text whose letters are pictures of a package: damage numbers, battle power. */
export class ArtText extends DisplayNode {
  textWidth = 0;
  textHeight = 0;

  show(text: string, fontUrl: string, spacing: number): void {
    const font = Packages.font(fontUrl);
    if (!font) Packages.warn(`no number art ${fontUrl}`);
    const { pack } = splitAddress(fontUrl);
    let x = 0;
    let used = 0;
    for (const char of text) {
      const glyph = font?.glyphs[char];
      if (!glyph) continue;
      const texture = Packages.texture(`ui://${pack}/${glyph}`);
      const sprite = (this.children[used] as Sprite) ?? this.addChild(new Sprite());
      used++;
      sprite.texture = texture;
      sprite.visible = true;
      sprite.x = x;
      x += texture.width + (font?.spacing ?? 0) + spacing;
    }
    for (let i = used; i < this.children.length; i++) this.children[i].visible = false;
    this.textWidth = used > 0 ? x - (font?.spacing ?? 0) - spacing : 0;
    this.textHeight = font?.lineHeight ?? 0;
  }
}
