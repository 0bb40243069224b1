/** A death of the own player. It is stored on the player's device as JSON, so the fields must keep their names. */
export class KillPlayInfo {
  /** When the player died, in Unix seconds. */
  time = 0;
  mapid = 0;
  /** Name of the killer. */
  pname = '';
}
