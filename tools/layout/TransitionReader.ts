/*
 * Turns an element and its `<step>` children into a transition definition. The values at the end
 * of a step go through the same parser as those of controller pages, so both share one syntax.
 * Start values take that path too, once their `from-` prefix is removed. Targets are looked up
 * among the scope's children, so these must be there before `read` is called.
 */
import { Ease, type EaseName } from '../../src/engine/Tween';
import type { PageState, TransitionDef, TransitionStep } from '../../src/toolkit/format';
import { withoutUndefined } from './AttributeReader';
import { PageReader } from './PageReader';
import { ReferenceReader } from './ReferenceReader';
import type { Element } from './xml';

/** Attributes of a step that can change over time. With `from-` before the name, they give the value at the start. */
const STATE_ATTRIBUTES = 'at size scale alpha angle color text icon visible';
/**
 * Turns `at size` into `from-at from-size`. A name with a hyphen would break this: `font-size`
 * would become `from-font-from-size`.
 */
const FROM_ATTRIBUTES = STATE_ATTRIBUTES.replace(/\w+/g, 'from-$&');
const STEP_ATTRIBUTES = 'when target duration ease repeat yoyo label';

/** Reads the transitions of a component: animations that consist of steps. */
export class TransitionReader extends ReferenceReader {
  private readonly pages = new PageReader(this.scope);

  read(element: Element): TransitionDef {
    this.checkAttributes(element, 'name auto');
    const def: TransitionDef = {
      name: this.required(element, 'name', 'a transition has a name'),
      steps: element.children.map((step) => this.readStep(step)),
    };
    const auto = element.attributes.get('auto');
    // `endless` becomes -1 and `3` becomes 3; without the attribute, `auto` stays unset.
    if (auto) def.auto = auto === 'endless' ? -1 : Number(auto);
    return def;
  }

  private readStep(element: Element): TransitionStep {
    if (element.tag !== 'step') this.fail(element, `no element <${element.tag}> in a transition`);
    this.checkAttributes(element, `${STEP_ATTRIBUTES} ${STATE_ATTRIBUTES} ${FROM_ATTRIBUTES}`);
    const { attributes } = element;
    const target = attributes.get('target') ?? '';
    const hasFrom = [...attributes.keys()].some((name) => name.startsWith('from-'));
    // The start time comes from `when`, because `at` is the position here, as in `<when>`. An
    // empty target skips the child lookup.
    return withoutUndefined({
      at: this.number(element, 'when') ?? 0,
      target: target && this.checkChildName(element, target),
      to: withoutUndefined({
        ...this.pages.readState(element),
        visible: this.flag(element, 'visible'),
      }),
      from: hasFrom ? this.readFromState(element) : undefined,
      duration: this.number(element, 'duration'),
      ease: this.choice(element, 'ease', Object.keys(Ease) as EaseName[]),
      repeat: this.number(element, 'repeat'),
      yoyo: this.trueOrNothing(element, 'yoyo'),
      label: attributes.get('label'),
    }) as TransitionStep;
  }

  /** Reads the values at the start of a step: the attributes that begin with `from-`. */
  private readFromState(element: Element): PageState {
    const attributes = new Map<string, string>();
    for (const [name, value] of element.attributes) {
      if (name.startsWith('from-')) attributes.set(name.slice('from-'.length), value);
    }
    // The copy keeps tag and line, and leaves the step's own attributes untouched.
    return this.pages.readState({ ...element, attributes });
  }
}
