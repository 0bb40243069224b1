/*
 * Runs the whole layout build on small layouts in a temporary folder and checks both the returned
 * messages and the files left on disk. `build` writes XML into the package `Bag` and calls
 * `buildLayouts`, and `readPackage` then parses the JSON that came out. Every test gets a new
 * folder, but builds within one test share it, so layouts and output of an earlier build are still
 * there for the next.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { afterAll, afterEach, beforeEach, describe, expect, it } from 'vitest';
import type { PackageFile } from '../../src/toolkit/format';
import { painters } from '../painting/painters';
import { buildLayouts } from './build';

let folder = '';
beforeEach(() => {
  folder = mkdtempSync(`${tmpdir()}/layouts-`);
});
afterEach(() => rmSync(folder, { recursive: true }));
afterAll(() => painters.close());

/** Builds a package `Bag` from the given layouts. Returns the messages without the path of the folder. */
async function build(components: Record<string, string>) {
  // With `recursive`, this also succeeds when an earlier build of the same test made the folder.
  // Layouts from that build stay unless a new one has the same name.
  mkdirSync(`${folder}/layouts/Bag`, { recursive: true });
  for (const [name, text] of Object.entries(components)) {
    writeFileSync(`${folder}/layouts/Bag/${name}.xml`, text);
  }
  const folders = { layouts: `${folder}/layouts`, output: `${folder}/res`, binders: `${folder}/gen` };
  const { errors, warnings } = await buildLayouts(folders);
  // Messages begin with the path of the layout, so this leaves `View.xml:3: ...`, which doesn't
  // depend on the random folder name.
  const shorten = (lines: string[]) => lines.map((line) => line.replace(`${folder}/layouts/Bag/`, ''));
  return { errors: shorten(errors), warnings: shorten(warnings) };
}

/**
 * Throws if the build wrote no package.
 */
const readPackage = () => JSON.parse(readFileSync(`${folder}/res/Bag.json`, 'utf8')) as PackageFile;

/**
 * The size and the two pages matter: the positions and the wrong page name expected below follow
 * from them.
 */
const CELL = '<button size="60 40"><controller name="state" pages="up down"/></button>';

describe('the layout build', () => {
  it('turns layouts into components, an atlas and typed classes', async () => {
    const { errors, warnings } = await build({
      Cell: CELL,
      View: `<component size="400 300">
        <controller name="c1" pages="role storage"/>
        <image name="back" src="panel" fill="10"/>
        <row at="20 20" size="300 30" gap="5">
          <use name="ok" is="Cell" page="c1:storage"/><text name="count" width="fill" color="gold"/>
        </row>
        <use name="right" is="Cell" right="8" bottom="4" show="c1:role"><when c="c1" page="1" at="3 4"/></use>
      </component>`,
    });
    expect(errors).toEqual([]);
    expect(warnings).toEqual(['View.xml:3: no picture ui://Bag/panel yet, a stand-in is drawn']);
    const file = readPackage();
    const child = (name: string) => file.components.View.children.find((one) => one.name === name);
    expect(file.images.panel.standIn).toBe(true);
    // `fill="10"` keeps 10 free on each side of 400 by 300: 400 - 2 * 10 = 380 and 300 - 2 * 10 =
    // 280.
    expect(child('back')).toMatchObject({
      x: 10,
      y: 10,
      width: 380,
      height: 280,
      pin: { h: 'both', v: 'both' },
    });
    expect(child('ok')).toMatchObject({ x: 20, page: { controller: 'c1', index: 1 } });
    // The row starts at 20, the cell before is 60 wide and the gap is 5: 20 + 60 + 5 = 85.
    expect(child('count')).toMatchObject({ x: 85, style: { color: '#f0c674' } });
    // Measured from the far edges: 400 - 8 - 60 = 332 and 300 - 4 - 40 = 256.
    expect(child('right')).toMatchObject({ x: 332, y: 256, pin: { h: 'right', v: 'bottom' } });
    expect(child('right')?.gears).toEqual([
      { controller: 'c1', show: [0] },
      { controller: 'c1', states: { 1: { x: 3, y: 4 } } },
    ]);
    const binder = readFileSync(`${folder}/gen/Bag.ts`, 'utf8');
    for (const member of ['m_ok: Built<typeof UI_Cell>', 'm_count: TextField', 'm_c1: Controller'])
      expect(binder).toContain(member);
  });

  it('reports the mistakes of all files with their lines, and writes nothing', async () => {
    const { errors } = await build({
      Cell: CELL,
      Broken: '<component size="9 9">\n<text></component>',
      View: `<component size="400 300">
        <controller name="c1" pages="role storage"/>
        <img src="a"/>
        <text colour="gold"/>
        <text color="glod"/>
        <text style="headline"/>
        <use is="Cel"/>
        <use is="Cell" pages="state:over"/>
        <image src="a" show="c2:0"/>
        <image src="a" show="c1:bank"/>
        <image src="Nowhere/a"/>
        <shape name="c1"/>
      </component>`,
    });
    // The order is fixed: `Broken` fails while files are read, before any component is compiled.
    // The mistakes of `View` follow in the order of its elements, because each bad element is
    // recorded and skipped.
    expect(errors).toEqual([
      'Broken.xml:2: </component> closes <text> of line 2',
      'View.xml:3: no element <img>',
      'View.xml:4: <text> has no attribute colour',
      'View.xml:5: no colour glod',
      'View.xml:6: no text style headline',
      'View.xml:7: no component Cel',
      'View.xml:8: controller state has no page over',
      'View.xml:9: no controller c2',
      'View.xml:10: controller c1 has no page bank',
      expect.stringMatching(/^View.xml:11: no package for picture/),
      'View.xml:12: the name c1 stands twice',
    ]);
    // With any error the build returns before it writes, so there is no file to read.
    expect(() => readPackage()).toThrow();
  });

  it('copies a component with `like`; the copy uses the pictures of the original package', async () => {
    mkdirSync(`${folder}/layouts/Shop`, { recursive: true });
    const tab = '<button size="9 8"><image src="face"/><image src="Bag/sign"/></button>';
    writeFileSync(`${folder}/layouts/Shop/Tab.xml`, tab);
    const { errors } = await build({ Cell: '<button like="Shop/Tab"/>' });
    expect(errors).toEqual([]);
    const { Cell } = readPackage().components;
    // `face` names no package and so belongs to `Shop`, where the original lies, while `Bag/sign`
    // names its own.
    expect([Cell.size, Cell.children]).toMatchObject([
      [9, 8],
      [{ src: 'ui://Shop/face' }, { src: 'ui://Bag/sign' }],
    ]);
    // `Chain` relies on the `Cell.xml` of the first build, which is itself a copy.
    const wrong = await build({
      Chain: '<button like="Bag/Cell"/>',
      Kind: '<component like="Shop/Tab"/>',
      More: '<button like="Shop/Tab" size="1 1"/>',
      None: '<button like="Shop/Tub"/>',
    });
    expect(wrong.errors).toEqual([
      'Chain.xml:1: Bag/Cell is like another one itself',
      'Kind.xml:1: Shop/Tab is a <button>',
      'More.xml:1: like says all of a layout',
      'None.xml:1: no component Shop/Tub',
    ]);
  });

  it('does not write files again whose content is the same', async () => {
    await build({ Cell: CELL });
    const writtenAt = statSync(`${folder}/res/Bag.json`).mtimeMs;
    await build({ Cell: CELL });
    // The second build produces equal bytes, so `writeIfChanged` returns before it replaces the
    // file.
    expect(statSync(`${folder}/res/Bag.json`).mtimeMs).toBe(writtenAt);
  });
});
