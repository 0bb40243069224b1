import { buildDelivered, buildDriven } from '../../tools/client';

/** Runs once before all browser tests. Builds the client as players get it, and the one that tests control. */
export default async function prepare(): Promise<void> {
  await Promise.all([buildDelivered(), buildDriven()]);
}
