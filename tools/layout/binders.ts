import type { ChildDef, ComponentDef, ComponentKind } from '../../src/toolkit/format';

/** The toolkit's class for each kind of component. */
const COMPONENT_CLASSES: Record<ComponentKind, string> = {
  component: 'Component',
  button: 'Button',
  label: 'Label',
  progress: 'ProgressBar',
  slider: 'Slider',
  combo: 'ComboBox',
};

/** The toolkit's class for each type of child; a child of type `use` has the class of the component that it shows. */
const CHILD_CLASSES: Record<Exclude<ChildDef['type'], 'use'>, string> = {
  image: 'Picture',
  loader: 'PictureLoader',
  text: 'TextField',
  rich: 'RichText',
  input: 'TextInput',
  list: 'List',
  group: 'Group',
  shape: 'Shape',
  holder: 'Holder',
  movie: 'Movie',
};

/** Writes the TypeScript module of a package: one class for each component, with the types of its children. */
class BinderWriter {
  /** Classes of the toolkit that the module uses as values. */
  private readonly values = new Set(['Packages']);
  /** Classes of the toolkit that the module names as types. */
  private readonly types = new Set<string>(['Built']);
  /** Other packages whose components are children here. */
  private readonly otherPackages = new Set<string>();

  constructor(
    private readonly packageName: string,
    private readonly components: Record<string, ComponentDef>,
  ) {}

  write(): string {
    const { packageName, components } = this;
    const names = Object.keys(components).sort();
    // The classes come first: only then it is known what they need to import.
    const classes = names.map((name) => this.writeClass(name, components[name]));
    const binders = names.map((name) => `UI_${name}`).join(', ');
    return [
      '// Built from the layouts; changes belong there.',
      ...this.writeImports(),
      '',
      ...classes,
      `/** The classes of the package ${packageName}. */`,
      `export const ${packageName}Binder = {`,
      '  bindAll(): void {',
      `    for (const binder of [${binders}]) Packages.bindPlain(binder.URL, binder);`,
      '  },',
      '};',
      '',
    ].join('\n');
  }

  private writeImports(): string[] {
    const types = [...this.types].filter((name) => !this.values.has(name)).map((name) => `type ${name}`);
    return [
      `import { ${[...this.values, ...types].sort().join(', ')} } from '../toolkit';`,
      ...[...this.otherPackages].sort().map((name) => `import type * as ${name} from './${name}';`),
    ];
  }

  private writeClass(name: string, { kind, controllers, children, transitions }: ComponentDef): string {
    const { packageName } = this;
    this.values.add(COMPONENT_CLASSES[kind]);
    if (controllers.length > 0) this.types.add('Controller');
    if (transitions.length > 0) this.types.add('Transition');
    // Names with an underscore were made up by the build.
    const namedChildren = children.filter((child) => child.name && !child.name.startsWith('_'));
    const members = [
      ...controllers.map((controller) => [controller.name, 'Controller']),
      ...namedChildren.map((child) => [child.name, this.typeOf(child)]),
      ...transitions.map((transition) => [transition.name, 'Transition']),
    ];
    return [
      `export class UI_${name} extends ${COMPONENT_CLASSES[kind]} {`,
      `  static readonly _packName = '${packageName}';`,
      `  static readonly _viewName = 'UI_${name}';`,
      `  static readonly URL = 'ui://${packageName}/${name}';`,
      ...members.map(([member, type]) => `  declare readonly m_${member}: ${type};`),
      '',
      `  static createInstance(): Built<typeof UI_${name}> | null {`,
      `    return Packages.create(UI_${name}.URL) as Built<typeof UI_${name}> | null;`,
      '  }',
      '}',
      '',
    ].join('\n');
  }

  /** The name of a child's class. Notes that the module must import it. */
  private typeOf(child: ChildDef): string {
    if (child.type !== 'use') {
      const type = CHILD_CLASSES[child.type];
      this.types.add(type);
      return child.type === 'list' && child.item ? `${type}<${this.classAt(child.item)}>` : type;
    }
    return this.classAt(child.src);
  }

  /** The class of the component at an address. Notes that the module must import it. */
  private classAt(url: string): string {
    const [, packageName, name] = /^ui:\/\/(.+)\/(.+)$/.exec(url) ?? [];
    if (packageName === this.packageName) return `Built<typeof UI_${name}>`;
    this.otherPackages.add(packageName);
    return `Built<typeof ${packageName}.UI_${name}>`;
  }
}

/** The text of the module with a package's classes. */
export const writeBinders = (packageName: string, components: Record<string, ComponentDef>): string =>
  new BinderWriter(packageName, components).write();
