import { Clock, type DisplayNode, Stage } from '../../src/engine';
import {
  Component,
  List,
  Packages,
  ProgressBar,
  Root,
  TextField,
  TextInput,
  type UiObject,
} from '../../src/toolkit';

/**
 * Shows the components of the interface packages, for development: one with its controllers' pages to turn,
 * or with `?package=Name` all of them, each in every page. Screenshots are taken from here.
 */
const query = new URLSearchParams(location.search);
const MENU_WIDTH = 210;
const canvas = document.querySelector('canvas') as HTMLCanvasElement;
const names: string[] = await (await fetch('/res/gui/index.json')).json();

// Here the page is a table to lay things on, as large as it happens to be.
Stage.setDesignSize(innerWidth, innerHeight);
await Stage.start(canvas);
Stage.root.addChild(Root);
await new Promise<void>((done) => Packages.load(names, () => done()));

const packName = query.get('package');
const address = query.get('component');
let extent = { width: 0, height: 0 };
if (packName) extent = showPackage(packName);
else {
  showMenu();
  if (address) extent = showComponent(address);
}
document.body.classList.toggle('bare', query.has('bare'));
Clock.onFrame({}, () => {
  // Two frames on, everything that is seen has been drawn.
  if (Clock.frame > 3) Object.assign(window, { ready: extent });
});

function build(url: string): UiObject {
  const object = Packages.create(url) ?? new Component();
  if (!object.text && object instanceof Component && object.getChild('title')) object.text = '标题';
  fillSamples(object);
  return object;
}

/** Lists, bars and texts that are empty show a sample, or nothing could be seen of them. */
function fillSamples(object: DisplayNode): void {
  if (object instanceof List && object.numItems === 0) object.numItems = 3;
  if (object instanceof ProgressBar && object.value === 0) object.value = 65;
  if (object instanceof TextField && !(object instanceof TextInput) && !object.text) object.text = '12';
  const parts = object instanceof Component ? object.content.children : object.children;
  for (const child of [...parts]) fillSamples(child);
}

function showComponent(name: string): { width: number; height: number } {
  const object = build(`ui://${name}`);
  const size = query.get('size')?.split('x').map(Number);
  if (size) object.setSize(size[0], size[1]);
  for (const text of query.getAll('text')) {
    const [child, value] = text.split(/=(.*)/s);
    if (object instanceof Component) object.child(child).text = value;
  }
  for (const page of query.getAll('page')) {
    const [controller, index] = page.split('=');
    const found = object instanceof Component ? object.getController(controller) : null;
    if (found) found.selectedIndex = Number(index);
  }
  const left = query.has('bare') ? 40 : MENU_WIDTH + 60;
  object.setXY(left, 40);
  Root.addChild(object);
  if (object instanceof Component) showPages(object, name);
  return { width: object.width + left + 40, height: object.height + 80 };
}

function showPages(object: Component, name: string): void {
  const bar = document.querySelector('#pages') as HTMLElement;
  for (const side of ['width', 'height'] as const) {
    const field = bar.appendChild(document.createElement('input'));
    field.type = 'number';
    field.title = side;
    field.value = `${object[side]}`;
    field.oninput = () => {
      object[side] = Number(field.value);
    };
  }
  const def = Packages.component(`ui://${name}`);
  for (const { name: controller, pages } of def?.controllers ?? []) {
    const row = bar.appendChild(document.createElement('div'));
    row.append(`${controller} `);
    for (const [index, page] of pages.entries()) {
      const button = row.appendChild(document.createElement('button'));
      button.textContent = page || `${index}`;
      button.onclick = () => {
        const found = object.getController(controller);
        if (found) found.selectedIndex = index;
      };
    }
  }
}

/** Every component of a package on one sheet, and those with pages once for each page. */
function showPackage(pack: string): { width: number; height: number } {
  const components = Packages.file(pack)?.components ?? {};
  const width = 1600;
  let [x, y, row] = [20, 20, 0];
  for (const [name, def] of Object.entries(components)) {
    const pages: [string, number][] = def.controllers.flatMap(({ name: controller, pages: all }) =>
      all.slice(1, 8).map((_page, index): [string, number] => [controller, index + 1]),
    );
    const small = def.size[0] * def.size[1] < 30_000;
    for (const page of [null, ...(small ? pages : pages.slice(0, 2))]) {
      const object = build(`ui://${pack}/${name}`);
      if (page && object instanceof Component) {
        const controller = object.getController(page[0]);
        if (controller) controller.selectedIndex = page[1];
      }
      const label = new TextField();
      label.restyle({ size: 12, color: '#cfe8d8' });
      label.text = page ? `${page[0]}=${page[1]}` : name;
      const room = Math.max(object.width, label.width) + 24;
      if (x + room > width) {
        x = 20;
        y += row + 34;
        row = 0;
      }
      object.setXY(x, y + 18);
      label.setXY(x, y);
      Root.addChild(object);
      Root.addChild(label);
      x += room;
      row = Math.max(row, object.height);
    }
  }
  return { width, height: y + row + 40 };
}

function showMenu(): void {
  const menu = document.querySelector('nav') as HTMLElement;
  for (const pack of names) {
    const head = menu.appendChild(document.createElement('h3'));
    const all = head.appendChild(document.createElement('a'));
    all.textContent = pack;
    all.href = `?package=${pack}`;
    for (const name of Object.keys(Packages.file(pack)?.components ?? {})) {
      const link = menu.appendChild(document.createElement('a'));
      link.textContent = name;
      link.href = `?component=${pack}/${name}`;
      link.classList.toggle('on', address === `${pack}/${name}`);
    }
  }
}
