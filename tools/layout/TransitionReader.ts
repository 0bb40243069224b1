import { Ease, type EaseName } from '../../src/engine/Tween';
import type { PageState, TransitionDef, TransitionStep } from '../../src/toolkit/format';
import { clean } from './AttributeReader';
import { PageReader } from './PageReader';
import { ReferenceReader } from './ReferenceReader';
import type { Element } from './xml';

/** Reads the transitions of a component, step by step. */
export class TransitionReader extends ReferenceReader {
  private readonly pages = new PageReader(this.scope);

  read(element: Element): TransitionDef {
    this.checkAttributes(element, 'name auto');
    const def: TransitionDef = {
      name: element.attributes.get('name') ?? this.fail(element, 'a transition has a name'),
      steps: element.children.map((step) => this.step(step)),
    };
    const auto = element.attributes.get('auto');
    if (auto) def.auto = auto === 'endless' ? -1 : Number(auto);
    return def;
  }

  private step(element: Element): TransitionStep {
    if (element.tag !== 'step') this.fail(element, `no element <${element.tag}> in a transition`);
    const states = 'at size scale alpha angle color text icon visible';
    const from = states.split(' ').map((name) => `from-${name}`);
    this.checkAttributes(element, `when target duration ease repeat yoyo label ${states} ${from.join(' ')}`);
    const { attributes } = element;
    const part = (prefix: string): PageState => {
      const bare = [...attributes]
        .filter(([name]) => name.startsWith(prefix))
        .map(([name, value]): [string, string] => [name.slice(prefix.length), value]);
      return this.pages.state({ ...element, attributes: new Map(bare) });
    };
    const target = attributes.get('target') ?? '';
    return clean({
      at: this.optional(element, 'when') ?? 0,
      target: target && this.known(element, target),
      to: clean({
        ...part(''),
        visible: this.flag(element, 'visible'),
      }),
      from: [...attributes.keys()].some((name) => name.startsWith('from-')) ? part('from-') : undefined,
      duration: this.optional(element, 'duration'),
      ease: this.choice(element, 'ease', Object.keys(Ease) as EaseName[]),
      repeat: this.optional(element, 'repeat'),
      yoyo: attributes.get('yoyo') === 'yes' || undefined,
      label: attributes.get('label'),
    }) as TransitionStep;
  }
}
