import { build } from '../tools/build';

/** Runs once before all unit tests. Builds the interface if a layout has changed, so that no test uses old classes. */
export default async function prepare(): Promise<void> {
  if (!(await build({ content: false }))) throw new Error('The layouts have mistakes.');
}
