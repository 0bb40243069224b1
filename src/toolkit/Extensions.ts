/**
 * The classes that extend components of the layouts, by the address of their component. Each class adds itself to this
 * interface, and `Packages.bind` or `makePart` lets the toolkit create it.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the classes fill it
export interface Extensions {}

/** A generated class. */
interface Binder {
  readonly URL: string;
  readonly prototype: object;
}

/** The class of the objects that are created for a component: the one that extends it, or else the generated one. */
export type Built<Plain extends Binder> = Plain['URL'] extends keyof Extensions
  ? Extensions[Plain['URL']]
  : Plain['prototype'];
