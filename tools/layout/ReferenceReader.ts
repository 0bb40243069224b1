import type { ChildDef, ControllerDef, Pair } from '../../src/toolkit/format';
import { AttributeReader } from './AttributeReader';
import type { Element } from './xml';

/** What a layout may refer to outside of itself. */
export interface Surroundings {
  /** Size and controllers of a component, or nothing when there is none at that address. */
  component(url: string): { size: Pair; controllers: ControllerDef[] } | undefined;
  /** Natural size of a picture; one that doesn't exist gets a stand-in of the given size. */
  picture(url: string, file: string, line: number, size?: Pair): Pair;
  hasFont(url: string): boolean;
}

/** The component that is being compiled, as far as its elements can refer to it. */
interface Scope {
  readonly file: string;
  readonly pack: string;
  readonly around: Surroundings;
  readonly controllers: ControllerDef[];
  readonly children: ChildDef[];
}

/** Finds what elements refer to by name: children and controllers, pictures and other components. */
export class ReferenceReader extends AttributeReader {
  constructor(protected readonly scope: Scope) {
    super(scope.file);
  }

  protected controller(element: Element, name: string): ControllerDef {
    return (
      this.scope.controllers.find((one) => one.name === name) ?? this.fail(element, `no controller ${name}`)
    );
  }

  protected pageIndex(element: Element, controller: ControllerDef, page = ''): number {
    const named = controller.pages.indexOf(page);
    const index = named >= 0 && page !== '' ? named : Number(page || Number.NaN);
    if (!Number.isInteger(index) || index < 0 || index >= controller.pages.length) {
      this.fail(element, `controller ${controller.name} has no page ${page}`);
    }
    return index;
  }

  protected known(element: Element, name: string): string {
    return this.scope.children.some((child) => child.name === name)
      ? name
      : this.fail(element, `no child ${name}`);
  }

  protected url(name: string): string {
    if (name.startsWith('ui://')) return name;
    return name.includes('/') ? `ui://${name}` : `ui://${this.scope.pack}/${name}`;
  }

  protected componentUrl(element: Element, name: string): string {
    const url = this.url(name);
    return this.scope.around.component(url) ? url : this.fail(element, `no component ${name}`);
  }
}
