import { eventName } from '../Observer';

/** The player's artifacts. */
export const ArtifactEvent = {
  /** An artifact has a new level. */
  ARTIFACT_LEVEL_UPDATE: eventName('ARTIFACT_LEVEL_UPDATE'),
  /** The list of artifacts has arrived. */
  ARTIFACT_DATA_REFRESH: eventName('ARTIFACT_DATA_REFRESH'),
};
