/** Turns a colour like `#ff8000` into the number 0xff8000. */
export const hex = (color: string): number => Number.parseInt(color.slice(1), 16);

/** Makes a colour darker (`by` below 1) or lighter (above 1). */
export function shade(color: number, by: number): number {
  // No arrays or closures here: this runs for single points of a surface.
  const red = Math.min(Math.round(((color >> 16) & 255) * by), 255);
  const green = Math.min(Math.round(((color >> 8) & 255) * by), 255);
  return (red << 16) | (green << 8) | Math.min(Math.round((color & 255) * by), 255);
}
