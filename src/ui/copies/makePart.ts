import { Packages, type UiObject } from '../../toolkit';

/** Creates a component of the package `Main` with a class that a feature has written for it. */
export function makePart<Part extends UiObject>(
  { URL, createInstance }: { URL: string; createInstance(): unknown },
  type: new () => Part,
): Part {
  Packages.bind(URL, type);
  return createInstance() as Part;
}
