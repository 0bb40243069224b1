import { Packages, type UiObject } from '../../toolkit';

/** Makes a component of the main package with the class that a feature has for it. */
export function makePart<Part extends UiObject>(
  { URL, createInstance }: { URL: string; createInstance(): unknown },
  type: new () => Part,
): Part {
  Packages.bind(URL, type);
  return createInstance() as Part;
}
