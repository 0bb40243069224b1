/*
 * Assembles the client by calling one registering function for each part in a fixed list. The
 * parts add their steps to shared registries, and `startOrder` then decides the sequence of those
 * steps, not the position of a part in the list. A new feature takes effect only when its function
 * is imported here and listed in `parts`.
 */
import { contribute as activity } from '../features/activity/contribute';
import { contribute as bag } from '../features/bag/contribute';
import { contribute as chat } from '../features/chat/contribute';
import { contribute as companion } from '../features/companion/contribute';
import { contribute as dungeon } from '../features/dungeon/contribute';
import { contribute as forge } from '../features/forge/contribute';
import { contribute as gm } from '../features/gm/contribute';
import { contribute as growth } from '../features/growth/contribute';
import { contribute as hud } from '../features/hud/contribute';
import { contribute as links } from '../features/links/contribute';
import { contribute as map } from '../features/map/contribute';
import { contribute as messages } from '../features/messages/contribute';
import { contribute as platforms } from '../features/platforms/contribute';
import { contribute as revive } from '../features/revive/contribute';
import { contribute as role } from '../features/role/contribute';
import { contribute as settings } from '../features/settings/contribute';
import { contribute as skill } from '../features/skill/contribute';
import { contribute as social } from '../features/social/contribute';
import { contribute as task } from '../features/task/contribute';
import { contribute as trade } from '../features/trade/contribute';
import { contribute as welcome } from '../features/welcome/contribute';
import { contribute as welfare } from '../features/welfare/contribute';
import { contribute as play } from '../play/contribute';
import { contribute as ui } from '../ui/contribute';
import { contribute as frame } from './frame';
import { startOrder } from './startOrder';

/** The `contribute` functions of all parts of the client. */
const parts = [
  frame,
  messages,
  play,
  ui,
  bag,
  companion,
  forge,
  growth,
  hud,
  dungeon,
  map,
  revive,
  role,
  settings,
  skill,
  chat,
  social,
  links,
  trade,
  task,
  welcome,
  welfare,
  activity,
  platforms,
  gm,
];

/** Lets all parts register themselves, and then puts their steps into the right order. */
export function contribute(): void {
  // This doesn't yet start the game: `frame`, for example, only stores `enterGame` as a step of
  // `startGame`, to be run later.
  for (const part of parts) part();
  // This has to wait until the loop above is done, because several parts can add to the same list
  // of steps. The names must equal those given to `add`, so whoever adds or renames a step must
  // change `startOrder` too.
  for (const [steps, names] of startOrder) steps.arrange(names);
}
