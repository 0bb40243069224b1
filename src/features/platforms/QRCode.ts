import qrcode from 'qrcode-generator';
import { Drawing } from '../../engine';

type Level = 'L' | 'M' | 'Q' | 'H';

/** Draws texts as codes that phones can scan. */
export const QRCode = {
  /** `type` is the size of the code: 1 to 40, each four cells wider than the one before. */
  create(text: string, width = 200, height = 200, level: Level = 'L', type = 8, color = '#000000'): Drawing {
    const code = qrcode(type as Parameters<typeof qrcode>[0], level);
    code.addData(text);
    code.make();
    const count = code.getModuleCount();
    const [wide, high] = [Math.floor(width / count), Math.floor(height / count)];
    const drawing = new Drawing();
    for (let row = 0; row < count; row++)
      for (let column = 0; column < count; column++)
        if (code.isDark(row, column)) drawing.rect(column * wide, row * high, wide, high);
    return drawing.fill(color);
  },
};
