import type { ChildDef, ControllerDef, Pair } from '../../src/toolkit/format';
import { AttributeReader } from './AttributeReader';
import type { Element } from './xml';

/** Everything outside of a layout that it may refer to. Addresses have the form `ui://Package/Name`. */
export interface Surroundings {
  /** Size and controllers of a component; `undefined` if there is none at that address. */
  component(url: string): { size: Pair; controllers: ControllerDef[] } | undefined;
  /**
   * The size of a picture. If the picture doesn't exist, a placeholder with the given size is made. `file` and `line`
   * are named in the warning about it.
   */
  picture(url: string, file: string, line: number, size?: Pair): Pair;
  hasFont(url: string): boolean;
}

/** The component that is being compiled. Its elements can refer to the controllers and children that it has so far. */
interface Scope {
  readonly file: string;
  /** Name of the package. */
  readonly pack: string;
  readonly around: Surroundings;
  readonly controllers: ControllerDef[];
  readonly children: ChildDef[];
}

/** Finds what elements refer to by name: controllers, children, pictures and other components. */
export class ReferenceReader extends AttributeReader {
  constructor(protected readonly scope: Scope) {
    super(scope.file);
  }

  protected findController(element: Element, name: string): ControllerDef {
    return (
      this.scope.controllers.find((controller) => controller.name === name) ??
      this.fail(element, `no controller ${name}`)
    );
  }

  /** The index of a controller's page. `page` is the name of the page or its index as a text. */
  protected findPage(element: Element, controller: ControllerDef, page = ''): number {
    const { name, pages } = controller;
    const fail = () => this.fail(element, `controller ${name} has no page ${page}`);
    if (page === '') return fail();
    if (pages.includes(page)) return pages.indexOf(page);
    const index = Number(page);
    return pages[index] === undefined ? fail() : index;
  }

  /** Returns the name if the component has such a child, and throws otherwise. */
  protected checkChildName(element: Element, name: string): string {
    const exists = this.scope.children.some((child) => child.name === name);
    return exists ? name : this.fail(element, `no child ${name}`);
  }

  /** The address of a picture, font or component. `name` is `Name`, `Package/Name` or an address. */
  protected toUrl(name: string): string {
    if (name.startsWith('ui://')) return name;
    return name.includes('/') ? `ui://${name}` : `ui://${this.scope.pack}/${name}`;
  }

  /** The address of a component. Throws if there is no such component. */
  protected toComponentUrl(element: Element, name: string): string {
    const url = this.toUrl(name);
    return this.scope.around.component(url) ? url : this.fail(element, `no component ${name}`);
  }
}
