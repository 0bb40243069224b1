import { build } from '../../tools/build';
import { buildDelivered, buildDriven } from '../../tools/client';

/**
 * Runs once before all browser tests. Builds the resources that have changed, the client as players get it, and the one
 * that tests control.
 */
export default async function prepare(): Promise<void> {
  if (!(await build())) throw new Error('The layouts have mistakes.');
  await Promise.all([buildDelivered(), buildDriven()]);
}
