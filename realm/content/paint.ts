import { effectSheets } from './effects';
import { writeShadow } from './effects/shadow';
import { figureSheets } from './figures/catalog';
import { writeIcons } from './icons';
import { writeActivityIcons } from './icons/activities';
import { writeBrought } from './icons/brought';
import { mapPlans } from './maps/plan';
import { writeMap } from './maps/write';
import { type SheetPlan, writeSheet } from './sheets';
import { writeSounds } from './sounds';

type Job = (root: string, part: number, parts: number) => void;

/** Every so many sheets. */
const sheets =
  (all: () => SheetPlan[]): Job =>
  (root, part, parts) => {
    for (const [i, plan] of all().entries()) if (i % parts === part) writeSheet(root, plan);
  };

const JOBS = {
  maps: (root, part) => writeMap(root, mapPlans()[part]),
  figures: sheets(figureSheets),
  effects: sheets(effectSheets),
  shadow: writeShadow,
  icons: writeIcons,
  brought: writeBrought,
  activities: writeActivityIcons,
  sounds: writeSounds,
} satisfies Record<string, Job>;

export type JobName = keyof typeof JOBS;

/** A painter's task: one part of a job, into a folder of its own. */
export function paint(root: string, job: JobName, part: number, parts: number): void {
  (JOBS[job] as Job)(root, part, parts);
}
