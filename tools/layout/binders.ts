import type { ChildDef, ComponentDef, ComponentKind } from '../../src/toolkit/format';

const BASE: Record<ComponentKind, string> = {
  component: 'Component',
  button: 'Button',
  label: 'Label',
  progress: 'ProgressBar',
  slider: 'Slider',
  combo: 'ComboBox',
};

const CHILD: Record<Exclude<ChildDef['type'], 'use'>, string> = {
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

/** Writes the module with one class for each component of a package, its parts typed. */
export function writeBinders(pack: string, components: Record<string, ComponentDef>): string {
  const toolkit = new Set(['Packages']);
  const types = new Set<string>();
  const others = new Set<string>();
  const typeOf = (child: ChildDef) => {
    if (child.type !== 'use') {
      types.add(CHILD[child.type]);
      return CHILD[child.type];
    }
    const [, from, name] = /^ui:\/\/(.+)\/(.+)$/.exec(child.src) ?? [];
    if (from === pack) return `UI_${name}`;
    others.add(from);
    return `${from}.UI_${name}`;
  };
  const classes = Object.keys(components)
    .sort()
    .map((name) => {
      const { kind, controllers, children, transitions } = components[name];
      toolkit.add(BASE[kind]);
      if (controllers.length > 0) types.add('Controller');
      if (transitions.length > 0) types.add('Transition');
      const members = [
        ...controllers.map((one) => [one.name, 'Controller']),
        ...children
          .filter((one) => one.name && !one.name.startsWith('_'))
          .map((one) => [one.name, typeOf(one)]),
        ...transitions.map((one) => [one.name, 'Transition']),
      ];
      return [
        `export class UI_${name} extends ${BASE[kind]} {`,
        `  static readonly _packName = '${pack}';`,
        `  static readonly _viewName = 'UI_${name}';`,
        `  static readonly URL = 'ui://${pack}/${name}';`,
        ...members.map(([member, type]) => `  declare readonly m_${member}: ${type};`),
        '',
        `  static createInstance(): UI_${name} | null {`,
        `    return Packages.create(UI_${name}.URL) as UI_${name} | null;`,
        '  }',
        '}',
        '',
      ].join('\n');
    });
  const names = Object.keys(components).sort();
  const onlyTypes = [...types].filter((name) => !toolkit.has(name)).map((name) => `type ${name}`);
  return [
    '// Built from the layouts; changes belong there.',
    `import { ${[...toolkit, ...onlyTypes].sort().join(', ')} } from '../toolkit';`,
    ...[...others].sort().map((name) => `import type * as ${name} from './${name}';`),
    '',
    ...classes,
    `/** The classes of the package ${pack}. */`,
    `export const ${pack}Binder = {`,
    '  bindAll(): void {',
    `    for (const binder of [${names.map((name) => `UI_${name}`).join(', ')}]) Packages.bindPlain(binder.URL, binder);`,
    '  },',
    '};',
    '',
  ].join('\n');
}
