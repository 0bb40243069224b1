import { writeSheet } from '../sheets';
import { figureSheets } from './catalog';
import { effectSheets } from './effects';

/** Paints every n-th sheet: `paint.ts <resource folder> <part> <parts>`. */
const [root, part, parts] = process.argv.slice(2);
for (const [i, plan] of [...figureSheets(), ...effectSheets()].entries())
  if (i % Number(parts) === Number(part)) writeSheet(root, plan);
