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

/** Writes one part of the results into the folder `root`. */
type Job = (root: string, part: number, parts: number) => void;

/** A job that writes sprite sheets. With 8 parts, each part has every eighth sheet. */
const writeSheets =
  (listSheets: () => SheetPlan[]): Job =>
  (root, part, parts) => {
    const sheets = listSheets().filter((_sheet, i) => i % parts === part);
    for (const sheet of sheets) writeSheet(root, sheet);
  };

const JOBS = {
  maps: (root, part) => writeMap(root, mapPlans()[part]),
  figures: writeSheets(figureSheets),
  effects: writeSheets(effectSheets),
  shadow: writeShadow,
  icons: writeIcons,
  brought: writeBrought,
  activities: writeActivityIcons,
  sounds: writeSounds,
} satisfies Record<string, Job>;

export type JobName = keyof typeof JOBS;

/** Does one part of a job. The build calls this function in its painter processes. */
export function paint(root: string, job: JobName, part: number, parts: number): void {
  const run: Job = JOBS[job];
  run(root, part, parts);
}
