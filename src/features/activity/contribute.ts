import { contribute as cross } from './cross/contribute';
import { contribute as days } from './days/contribute';
import { contribute as escort } from './escort/contribute';
import { contribute as loot } from './loot/contribute';
import { contribute as mines } from './mines/contribute';
import { contribute as openServer } from './openServer/contribute';
import { contribute as preview } from './preview/contribute';
import { contribute as redBags } from './redBags/contribute';
import { contribute as siege } from './siege/contribute';
import { contribute as treasure } from './treasure/contribute';
import { contribute as treasury } from './treasury/contribute';

/** The `contribute` functions of the subfolders. */
const parts: (() => void)[] = [
  cross,
  days,
  escort,
  loot,
  mines,
  openServer,
  preview,
  redBags,
  siege,
  treasure,
  treasury,
];

/** Adds the activities: those of the day, fights between players, and offers for a limited time. */
export function contribute(): void {
  for (const part of parts) part();
}
