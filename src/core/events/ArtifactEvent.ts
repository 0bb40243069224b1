import { eventName } from '../Observer';

/** Artifacts. */
export const ArtifactEvent = {
  ARTIFACT_LEVEL_UPDATE: eventName('ARTIFACT_LEVEL_UPDATE'),
  ARTIFACT_DATA_REFRESH: eventName('ARTIFACT_DATA_REFRESH'),
};
