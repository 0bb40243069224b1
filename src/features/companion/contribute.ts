import { contribute as draws } from './draws/contribute';
import { contribute as heroes } from './heroes/contribute';
import { contribute as mounts } from './mounts/contribute';
import { contribute as pets } from './pets/contribute';
import { contribute as summon } from './summon/contribute';

/** Registers everything for companions, pets, mounts, and the summon slots, in which talismans hatch into items. */
export function contribute(): void {
  summon();
  heroes();
  draws();
  pets();
  mounts();
}
