import qrcode from 'qrcode-generator';
import { Drawing } from '../../engine';

/** How much of the code may be damaged without making it unreadable, from little to much. */
type Level = 'L' | 'M' | 'Q' | 'H';

/** Draws QR codes. */
export const QRCode = {
  /**
   * Draws a text as a QR code. `type` is the size of the code, from 1 to 40. A longer text needs a larger size: each one
   * has four cells more in a row than the one before.
   */
  create(text: string, width = 200, height = 200, level: Level = 'L', type = 8, color = '#000000'): Drawing {
    const code = qrcode(type as Parameters<typeof qrcode>[0], level);
    code.addData(text);
    code.make();
    const count = code.getModuleCount();
    const cellWidth = Math.floor(width / count);
    const cellHeight = Math.floor(height / count);
    const drawing = new Drawing();
    for (let row = 0; row < count; row++) {
      for (let column = 0; column < count; column++) {
        if (code.isDark(row, column))
          drawing.rect(column * cellWidth, row * cellHeight, cellWidth, cellHeight);
      }
    }
    return drawing.fill(color);
  },
};
