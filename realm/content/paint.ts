import { effectSheets } from './effects';
import { figureSheets } from './figures/catalog';
import { writeIcons } from './icons';
import { writeBrought } from './icons/brought';
import { mapPlans } from './maps/plan';
import { writeMap } from './maps/write';
import { type SheetPlan, writeSheet } from './sheets';

/**
 * One process's share of the painting: `paint.ts <resource folder> <figures or effects> <part> <parts>`,
 * `… map <id>`, `… icons` or `… brought`.
 */
const [root, job, first, parts] = process.argv.slice(2);
const SHEETS: Record<string, () => SheetPlan[]> = { figures: figureSheets, effects: effectSheets };

if (job === 'icons') writeIcons(root);
if (job === 'brought') writeBrought(root);
if (job === 'map') for (const plan of mapPlans()) if (plan.id === Number(first)) writeMap(root, plan);
for (const [i, plan] of (SHEETS[job]?.() ?? []).entries())
  if (i % Number(parts) === Number(first)) writeSheet(root, plan);
