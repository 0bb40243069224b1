/*
 * Checks texts from two sides: the plain functions that parse markup, replace punctuation and
 * break lines, and the fields that are measured, drawn, clicked and typed into. Fields come from
 * layout markup through make or are constructed directly, and are placed under Root where a test
 * needs a picture, the pointer or the focus. Stage, Root, Clock, Pointer and TextBridge are shared
 * by the tests, so what one test changes there can reach the next. Sizes are read right after an
 * assignment, while drawn textures are read after Clock.step has moved the time forward.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { make } from '../../../tests/markup';
import { Clock, Pointer, type Sprite, Stage, TextBridge, Texture } from '../../engine';
import { Component, escapeMarkup, RichText, Root, TextField, TextInput, UiWindow } from '..';
import { layoutText } from './layout';
import { chineseMarks } from './marks';
import { parseMarkup } from './markup';

// Root itself outlives the tests. It is attached to the stage again and emptied, so nodes of an
// earlier test can't be hit by the pointer or counted.
beforeEach(() => {
  Stage.root.removeChildren();
  Stage.root.addChild(Root);
  Root.removeChildren();
});

/**
 * The style outside of all tags. A run that is expected with #ffffff and 14 has therefore not been
 * changed by any tag.
 */
const base = { size: 14, color: '#ffffff' };

test('a new text has its final size at once, in each mode of autoSize', () => {
  const view = make<Component>(`<component size="300 300"><text name="free" text="长度"/>
    <text name="wrapped" width="60" auto="height" text="一二三四五六七八"/><text name="fixed" size="50 20" text="x"/>
    <text name="small" size="40 20" auto="shrink" text="一二三四五六七八"/></component>`);
  // No Clock.step follows the assignments in this test, so a size that was only updated with the
  // next frame would fail. Twice the letters should give about twice the width; the factor 1.8
  // leaves room for margins that don't grow.
  const free = view.child<TextField>('free');
  const before = free.width;
  free.text = '长度长度';
  expect(free.width).toBeGreaterThan(before * 1.8);
  const wrapped = view.child<TextField>('wrapped');
  expect([wrapped.width, wrapped.height]).toEqual([60, wrapped.textHeight]);
  expect(wrapped.height).toBeGreaterThan(30);
  wrapped.text = '一';
  expect(wrapped.height).toBeLessThan(25);
  const fixed = view.child<TextField>('fixed');
  fixed.text = 'long long long long';
  expect([fixed.width, fixed.height]).toEqual([50, 20]);
  expect(view.child<TextField>('small').textWidth).toBeLessThanOrEqual(64);
});

test('an empty colour means the colour of the layout', () => {
  const view = make<Component>(
    '<component size="90 90"><text name="t" color="#112233" text="x"/></component>',
  );
  const text = view.child<TextField>('t');
  // The order matters: red comes first, so the empty colour has to bring back #112233 and can't
  // pass by leaving the colour as it was.
  const colors = ['#ff0000', ''].map((color) => {
    text.color = color;
    return text.color;
  });
  expect(colors).toEqual(['#ff0000', '#112233']);
});

test('lines break between words and Chinese characters, and punctuation stays in its place', () => {
  // The second entry is the width in letters of size 14, so 3 means 42. In the second case the
  // comma would be the fourth letter and may not begin a line, so 三 moves down with it. In the
  // last two cases a paragraph would end with a single letter or a letter and its mark, so one
  // more letter moves down. 甲 stays alone because it is a paragraph of its own.
  const cases: [text: string, letters: number, lines: string[]][] = [
    ['一二三四五', 3, ['一二三', '四五']],
    ['一二三，四', 3, ['一二', '三，四']],
    ['一二（三四', 3, ['一二', '（三四']],
    ['一二 hello，', 5, ['一二', 'hello，']],
    ['ab cd\nef', 20, ['ab cd', 'ef']],
    ['一二三a\u00a0b', 3, ['一二三', 'a\u00a0b']],
    ['一二三四五六，', 6, ['一二三四', '五六，']],
    ['一二三四五六七八九十\n甲', 9, ['一二三四五六七八', '九十', '甲']],
  ];
  for (const [text, letters, expected] of cases) {
    const { lines } = layoutText([{ text, style: { ...base, font: 'Nowhere' } }], {
      width: letters * 14,
      leading: 0,
      spacing: 0,
    });
    const written = lines.map(({ pieces }) => pieces.map((piece) => piece.text).join(''));
    expect(written).toEqual(expected);
  }
});

test('Latin punctuation after Chinese characters becomes Chinese, also after a change of colour', () => {
  // A mark is replaced only directly after a Chinese character: in 剩余:10:05 the first colon
  // changes and the second, after a digit, doesn't. The space after a replaced mark is dropped. In
  // the third case the colon begins a new run, so the character before it comes from the run
  // before.
  const cases = [
    ['元宝不足, 无法创建?', '元宝不足，无法创建？'],
    ['剩余:10:05, ok, 3,000', '剩余：10:05, ok, 3,000'],
    ["<font color='#f00'>战力</font>:5", '战力：5'],
    ['*10, **10, 密码**', '×10, **10, 密码**'],
  ];
  for (const [text, drawn] of cases) {
    const runs = chineseMarks(parseMarkup(text, base));
    expect(runs.map((run) => run.text).join('')).toBe(drawn);
  }
});

test('equal texts share a picture, which exists only while one of them is visible', () => {
  const texts = [1, 2].map(() => Object.assign(new TextField(), { text: '共用' }));
  const letters = texts.map((field) => field.children[0] as Sprite);
  // Time passes before the fields are on the stage, which shows that a text outside of it gets no
  // picture.
  Clock.step();
  expect(letters[0].texture).toBe(Texture.EMPTY);
  Root.addChild(...texts);
  texts[1].visible = false;
  Clock.step();
  expect(letters.map(({ texture }) => texture === Texture.EMPTY)).toEqual([false, true]);
  texts[1].visible = true;
  Clock.step();
  // Kept in a variable, because the test has to ask for this texture after both fields have let go
  // of it.
  const { texture } = letters[0];
  expect(letters[1].texture).toBe(texture);
  texts[0].removeSelf();
  Clock.step(20_000);
  expect(texture.destroyed).toBe(false);
  texts[1].removeSelf();
  Clock.step(20_000);
  expect(texture.destroyed).toBe(true);
});

test('a long text is drawn in several pictures, which browsers can show', () => {
  const field = Root.addChild(Object.assign(new TextField(), { text: '行\n'.repeat(90) }));
  Clock.step();
  const pictures = (field.children as Sprite[]).map(({ texture, y }) => [y, texture.height] as const);
  const [[, height]] = pictures;
  expect(pictures.map(([y]) => y)).toEqual([0, 1, 2].map((i) => (i * 40 * field.height) / 91));
  expect(height).toBeLessThan(1000);
  field.text = '行';
  expect(field.children).toHaveLength(1);
});

test('texts are drawn again when the resolution has changed', () => {
  const field = Root.addChild(Object.assign(new TextField(), { text: '清楚' }));
  const letters = field.children[0] as Sprite;
  Clock.step();
  const { texture } = letters;
  const sharpness = vi.spyOn(Stage, 'resolution', 'get').mockReturnValue(2);
  Stage.resize(1280, 720);
  Clock.step();
  // Right after the resize the old picture is still shown. The sharper one is expected only after
  // a further 300 milliseconds.
  expect(letters.texture).toBe(texture);
  Clock.step(300);
  expect([letters.texture === texture, letters.texture.source.resolution]).toEqual([false, 2]);
  sharpness.mockRestore();
});

test('variables in a text are replaced by their values', () => {
  const field = new TextField();
  field.text = '{name}: {count=0}';
  field.vars = { name: 'x' };
  const width = field.textWidth;
  // The part after the equals sign is the value while the variable isn't set: 0 becomes 100000,
  // five digits more.
  field.setVar('count', 100000);
  expect(field.textWidth).toBeGreaterThan(width + 20);
});

test('markup ignores unknown tags and pictures that aren’t the client’s own', () => {
  const cases: [string, unknown[]][] = [
    [
      '<font color=\'#f0f\'>a<font size="20">b</font></font>c',
      [
        ['a', '#f0f', 14],
        ['b', '#f0f', 20],
        ['c', '#ffffff', 14],
      ],
    ],
    ['a&nbsp;&lt;b&gt;<br/>c<BR>d', [['a\u00a0<b>\nc\nd', '#ffffff', 14]]],
    ['<script>x</script><p onclick="y">z</p>', [['xz', '#ffffff', 14]]],
    [
      "<span style='color:#0f0;font-size:9'>s</span> 1 < 2 & 3",
      [
        ['s', '#0f0', 9],
        [' 1 < 2 & 3', '#ffffff', 14],
      ],
    ],
    ['&constructor;&#65;', [['&constructor;A', '#ffffff', 14]]],
    ['</font>a</b><font>b', [['ab', '#ffffff', 14]]],
  ];
  for (const [markup, expected] of cases) {
    // The parser begins a new run for each new style object, even if its values are equal, as
    // after the empty font tag in the last case. Joining runs of equal colour and size compares
    // what is seen and not how it is divided.
    const runs = parseMarkup(markup, base).reduce<[string, string, number][]>((all, { text, style }) => {
      const last = all[all.length - 1];
      if (last?.[1] === style.color && last[2] === style.size) last[0] += text;
      else all.push([text, style.color, style.size]);
      return all;
    }, []);
    expect(runs).toEqual(expected);
  }
  const pictures = parseMarkup(
    "<img src='http://evil/x.png'/><img src='ui://A/b' style='width:30;height:10'/><img src='res/../x'><img src='res/%2e%2e/x'><img src='res/\n../x'><img src='res/.\n./x'>",
    base,
  );
  // A refused picture leaves no run at all, so the list has one entry and not six. The padding of
  // 0 is the default.
  expect(pictures.map((run) => run.image)).toEqual([{ src: 'ui://A/b', width: 30, height: 10, padding: 0 }]);
  const foreign = `<a href='event:x'>&"'`;
  expect(
    parseMarkup(escapeMarkup(foreign), base)
      .map((run) => run.text)
      .join(''),
  ).toBe(foreign);
});

test('a clicked link reports its target, and the pointer ignores the text around it', () => {
  const field = Root.addChild(new RichText());
  const heard: string[] = [];
  field.listen('link', heard, ({ href }) => heard.push(href));
  field.text = `plain <a href='event:{"id":[1,2]}'>link here</a>`;
  // The link begins after 6 of 15 letters, so 70 percent of the width lies within it, while x = 3
  // below lies on the plain word.
  const start = field.textWidth * 0.7;
  Pointer.tap(start, 8);
  expect(heard).toEqual(['event:{"id":[1,2]}']);
  expect(Pointer.nodeAt(3, 8)).not.toBe(field);
});

test('typed text is limited by restrict and maxLength, and a handler can change it', () => {
  const input = Root.addChild(new TextInput());
  input.setSize(100, 20);
  input.restrict = '0-9';
  input.maxLength = 3;
  const heard: string[] = [];
  for (const type of ['input', 'focus', 'blur', 'submit'] as const)
    input.listen(type, heard, () => heard.push(type));
  // Assigned text raises no event: the list below begins with focus, not with input.
  input.text = 'by code';
  Pointer.tap(5, 5);
  expect(input.focused).toBe(true);
  TextBridge.type('a12b34');
  // The letters are removed before the length is limited: a12b34 becomes 1234 and then 123.
  expect(input.text).toBe('123');
  // This handler assigns text while input is being raised. That must not raise input again, so the
  // list holds two entries for two typings.
  input.listen('input', input, () => {
    input.text = '9';
  });
  TextBridge.type('55');
  TextBridge.submit();
  input.blur();
  expect([input.text, input.focused]).toEqual(['9', false]);
  expect(heard).toEqual(['focus', 'input', 'input', 'submit', 'blur']);
  input.restrict = '';
  Object.assign(input, { autoSize: 'none', singleLine: true, text: '比输入框长得多的文字' });
  expect(input.textWidth).toBeLessThanOrEqual(100);
  input.focus();
  input.removeSelf();
  expect([input.focused, TextBridge.active]).toEqual([false, false]);
});

test('a text input loses the focus when it is no longer visible', () => {
  const page = Root.addChild(new Component());
  const input = page.addChild(new TextInput());
  const window = new UiWindow();
  window.modal = true;
  const ends = [
    () => {
      page.visible = false;
      Clock.step(16);
    },
    () => window.show(),
    () => page.removeSelf(),
  ];
  // The three ways run one after the other on the same input. Making the page visible undoes the
  // first way, and the window of the second stays open during the third.
  const typing = ends.map((end) => {
    page.visible = true;
    input.focus();
    Clock.step(16);
    const before = input.focused;
    end();
    return [before, input.focused, TextBridge.active];
  });
  expect(typing).toEqual(ends.map(() => [true, false, false]));
  window.hideImmediately();
});
