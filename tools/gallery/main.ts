import { Clock, type DisplayNode, loadMissingFont, Stage } from '../../src/engine';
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
import type { ComponentDef } from '../../src/toolkit/format';

// The component gallery: a page that shows the components of the interface packages. Screenshots are taken from it.
// `?component=Package/Name` shows one component with buttons for the pages of its controllers; `?package=Name` shows
// all components of a package on every page. `bare` hides the menu.

interface Size {
  width: number;
  height: number;
}

const MENU_WIDTH = 210;
/** Free space around a single component. */
const MARGIN = 40;
/** Width of the sheet that shows a package. */
const SHEET_WIDTH = 1600;
const LABEL_HEIGHT = 18;
/** Components with a smaller area are shown on all pages; larger ones only on the first few. */
const SMALL_AREA = 30_000;
/** Number of the frame by which everything visible has been drawn. */
const READY_FRAME = 4;

const query = new URLSearchParams(location.search);
const isBare = query.has('bare');
const packageNames: string[] = await (await fetch('/res/gui/index.json')).json();

// The stage is as large as the page, so that components keep their size.
Stage.setDesignSize(innerWidth, innerHeight);
await Promise.all([loadMissingFont(), Stage.start(document.querySelector('canvas') as HTMLCanvasElement)]);
Stage.root.addChild(Root);
await new Promise<void>((resolve) => Packages.load(packageNames, () => resolve()));

document.body.classList.toggle('bare', isBare);
const shownSize = showRequested();
Clock.onFrame({}, () => {
  // Screenshots wait for `ready`, and read the size of the picture from it.
  if (Clock.frame >= READY_FRAME) Object.assign(window, { ready: shownSize });
});

/** Shows what the page's address asks for. Returns its size. */
function showRequested(): Size {
  const packageName = query.get('package');
  if (packageName) return showPackage(packageName);
  const component = query.get('component');
  showMenu(component);
  return component ? showComponent(component) : { width: 0, height: 0 };
}

/** Creates a component and fills its empty parts with samples. */
function createSample(url: string): UiObject {
  const object = Packages.create(url) ?? new Component();
  if (!object.text && object instanceof Component && object.getChild('title')) object.text = '标题';
  fillSamples(object);
  return object;
}

/** Gives empty lists, progress bars and texts a sample content, because they would be invisible. */
function fillSamples(object: DisplayNode): void {
  if (object instanceof List && object.numItems === 0) object.numItems = 3;
  if (object instanceof ProgressBar && object.value === 0) object.value = 65;
  if (object instanceof TextField && !(object instanceof TextInput) && !object.text) object.text = '12';
  const children = object instanceof Component ? object.content.children : object.children;
  // A copy, because samples may add children.
  for (const child of [...children]) fillSamples(child);
}

function selectPage(object: UiObject, controllerName: string, page: number): void {
  if (!(object instanceof Component)) return;
  const controller = object.getController(controllerName);
  if (controller) controller.selectedIndex = page;
}

/** Shows one component, changed as the page's address says: `size=600x400`, `text=title=背包`, `page=c1=2`. */
function showComponent(name: string): Size {
  const object = createSample(`ui://${name}`);
  const size = query.get('size')?.split('x').map(Number);
  if (size) object.setSize(size[0], size[1]);
  for (const text of query.getAll('text')) {
    const [childName, value] = text.split(/=(.*)/s);
    if (object instanceof Component) object.child(childName).text = value;
  }
  for (const page of query.getAll('page')) {
    const [controllerName, index] = page.split('=');
    selectPage(object, controllerName, Number(index));
  }
  const left = isBare ? MARGIN : MENU_WIDTH + 60;
  object.setXY(left, MARGIN);
  Root.addChild(object);
  if (object instanceof Component) showControls(object, name);
  return { width: object.width + left + MARGIN, height: object.height + 2 * MARGIN };
}

/** Shows fields for the component's size, and a button for each page of its controllers. */
function showControls(object: Component, name: string): void {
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
  for (const { name: controllerName, pages } of Packages.component(`ui://${name}`)?.controllers ?? []) {
    const row = bar.appendChild(document.createElement('div'));
    row.append(`${controllerName} `);
    for (const [index, page] of pages.entries()) {
      const button = row.appendChild(document.createElement('button'));
      button.textContent = page || `${index}`;
      button.onclick = () => selectPage(object, controllerName, index);
    }
  }
}

/** The pages on which a component is shown besides its first view: up to seven of each controller. */
function listPages({ controllers, size }: ComponentDef): { controller: string; page: number }[] {
  const pages = controllers.flatMap(({ name, pages: all }) =>
    all.slice(1, 8).map((_page, index) => ({ controller: name, page: index + 1 })),
  );
  return size[0] * size[1] < SMALL_AREA ? pages : pages.slice(0, 2);
}

function createLabel(text: string): TextField {
  const label = new TextField();
  label.restyle({ size: 12, color: '#cfe8d8' });
  label.text = text;
  return label;
}

/** Shows all components of a package, row by row. Each one has its name or its page above it. */
function showPackage(packageName: string): Size {
  let x = 20;
  let y = 20;
  let rowHeight = 0;
  const add = (object: UiObject, label: TextField) => {
    const width = Math.max(object.width, label.width) + 24;
    if (x + width > SHEET_WIDTH) {
      x = 20;
      y += rowHeight + LABEL_HEIGHT + 16;
      rowHeight = 0;
    }
    object.setXY(x, y + LABEL_HEIGHT);
    label.setXY(x, y);
    Root.addChild(object);
    Root.addChild(label);
    x += width;
    rowHeight = Math.max(rowHeight, object.height);
  };
  for (const [name, def] of Object.entries(Packages.file(packageName)?.components ?? {})) {
    const url = `ui://${packageName}/${name}`;
    add(createSample(url), createLabel(name));
    for (const { controller, page } of listPages(def)) {
      const object = createSample(url);
      selectPage(object, controller, page);
      add(object, createLabel(`${controller}=${page}`));
    }
  }
  return { width: SHEET_WIDTH, height: y + rowHeight + 40 };
}

/** Lists all packages and their components as links. `current` is the component that is shown, if any. */
function showMenu(current: string | null): void {
  const menu = document.querySelector('nav') as HTMLElement;
  for (const packageName of packageNames) {
    const heading = menu.appendChild(document.createElement('h3'));
    const packageLink = heading.appendChild(document.createElement('a'));
    packageLink.textContent = packageName;
    packageLink.href = `?package=${packageName}`;
    for (const name of Object.keys(Packages.file(packageName)?.components ?? {})) {
      const address = `${packageName}/${name}`;
      const link = menu.appendChild(document.createElement('a'));
      link.textContent = name;
      link.href = `?component=${address}`;
      link.classList.toggle('on', current === address);
    }
  }
}
