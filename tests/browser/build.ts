import { buildDelivered, buildDriven } from '../../tools/client';

/** Builds the client before the first test, once for all files: as it is delivered, and as tests drive it. */
export default async function prepare(): Promise<void> {
  await Promise.all([buildDelivered(), buildDriven()]);
}
