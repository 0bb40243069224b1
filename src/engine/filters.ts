import { Color, type ColorMatrix, ColorMatrixFilter, defaultFilterVert, Filter, GlProgram } from 'pixi.js';

/** Red, green, blue and alpha rows, each four weights and an offset in 0–255 units. */
export type MatrixRows = readonly number[];

/** A filter that mixes the colours anew. Make it once and share it between nodes. */
export function colourMatrix(rows: MatrixRows): Filter {
  const filter = new ColorMatrixFilter({ resolution: 'inherit' });
  filter.matrix = rows.map((value, i) => (i % 5 === 4 ? value / 255 : value)) as ColorMatrix;
  return filter;
}

const GREY = [0.3, 0.59, 0.11, 0, 0];

let grey: Filter | undefined;

/** The look of what can't be used now. */
export function greyFilter(): Filter {
  grey ??= colourMatrix([...GREY, ...GREY, ...GREY, 0, 0, 0, 1, 0]);
  return grey;
}

export interface GlowOptions {
  color: number | string;
  /** How far the glow reaches, in design pixels. */
  blur?: number;
  /** Moves the glow away from the picture, as a shadow. */
  x?: number;
  y?: number;
}

const GLOW = `
in vec2 vTextureCoord;
out vec4 finalColor;
uniform sampler2D uTexture;
uniform highp vec4 uInputSize;
uniform vec4 uInputClamp;
uniform vec4 uColor;
uniform vec3 uReach;

float cover(vec2 away) {
  return texture(uTexture, clamp(vTextureCoord + away * uInputSize.zw, uInputClamp.xy, uInputClamp.zw)).a;
}

void main() {
  vec4 picture = texture(uTexture, vTextureCoord);
  float sum = cover(-uReach.xy);
  float most = 1.0;
  for (float ring = 1.0; ring <= 4.0; ring++) {
    float weight = 1.0 - ring / 5.0;
    for (float turn = 0.0; turn < 12.0; turn++) {
      float angle = (turn + ring * 0.5) * 0.5235988;
      sum += weight * cover(vec2(cos(angle), sin(angle)) * uReach.z * ring / 4.0 - uReach.xy);
      most += weight;
    }
  }
  float strength = min(sum / most * 2.0, 1.0) * uColor.a;
  finalColor = picture + vec4(uColor.rgb, 1.0) * strength * (1.0 - picture.a);
}`;

let glowProgram: GlProgram | undefined;

/** A soft light in one colour around what is drawn. Make it once and share it between nodes. */
export function glow({ color, blur = 4, x = 0, y = 0 }: GlowOptions): Filter {
  glowProgram ??= GlProgram.from({ vertex: defaultFilterVert, fragment: GLOW, name: 'glow' });
  return new Filter({
    glProgram: glowProgram,
    resources: {
      glow: {
        uColor: { value: new Float32Array(new Color(color).toArray()), type: 'vec4<f32>' },
        uReach: { value: new Float32Array([x, y, blur]), type: 'vec3<f32>' },
      },
    },
    padding: Math.ceil(blur + Math.max(Math.abs(x), Math.abs(y))),
    resolution: 'inherit',
  });
}
