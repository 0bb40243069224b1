/** One time that the own role was killed. Kept on the device as JSON: the field names are a stored format. */
export class KillPlayInfo {
  /** Unix seconds. */
  time = 0;
  mapid = 0;
  /** Who did it. */
  pname = '';
}
