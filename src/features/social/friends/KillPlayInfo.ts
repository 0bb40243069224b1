/**
 * A death of the own player. These records are stored on the player's device as JSON, so their fields must keep their
 * names.
 */
export class KillPlayInfo {
  /** Unix seconds. */
  time = 0;
  mapid = 0;
  /** Name of the killer. */
  pname = '';
}
