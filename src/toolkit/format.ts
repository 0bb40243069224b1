/**
 * The built form of an interface package: what the layout build writes to `res/gui/<Package>.json`
 * and what the toolkit builds components from. Both sides import these types and nothing else of each other.
 */

/** `res/gui/<Package>.json`; its pictures stand together in `res/gui/<Package>.webp`. */
export interface PackageFile {
  name: string;
  /** False when the package has no pictures and so no atlas file. */
  atlas: boolean;
  /** Atlas pixels that make one design pixel; the frames are in design pixels. */
  scale: number;
  images: Record<string, ImageDef>;
  fonts: Record<string, FontDef>;
  components: Record<string, ComponentDef>;
}

export interface ImageDef {
  /** Place in the atlas: x, y, width, height. */
  frame: Quad;
  /** Uncovered borders left, top, right, bottom of a nine-part picture that stretches. */
  slice?: Quad;
  /** Drawn by the build because no art exists yet. */
  standIn?: boolean;
}

/** Number art: each character is a picture of the package. */
export interface FontDef {
  glyphs: Record<string, string>;
  lineHeight: number;
  /** Extra room between two characters; may be negative. */
  spacing: number;
}

export type Quad = [number, number, number, number];
export type Pair = [number, number];
export type ComponentKind = 'component' | 'button' | 'label' | 'progress' | 'slider' | 'combo';

export interface ComponentDef {
  kind: ComponentKind;
  size: Pair;
  /** In the order in which they are declared. */
  controllers: ControllerDef[];
  /** Bottom to top. */
  children: ChildDef[];
  transitions: TransitionDef[];
  /** What happens with content beyond the edges. */
  overflow?: 'hidden' | 'vertical' | 'horizontal' | 'both';
  /** Empty borders between edge and scrolled content: left, top, right, bottom. */
  margin?: Quad;
  /** Name of the child whose shape cuts out the rest. */
  mask?: string;
  /** Clicks between the children fall through. */
  through?: boolean;
  button?: { mode: 'common' | 'check' | 'radio'; sound?: string; downScale?: number };
  /** How a progress bar names its value. */
  titleAs?: 'percent' | 'value/max' | 'value' | 'max';
  /** The drop-down component of a combo box, an address. */
  popup?: string;
}

export interface ControllerDef {
  name: string;
  /** Page names; pages without a name are ''. */
  pages: string[];
  selected?: number;
}

/** Edges of the parent that an object keeps its distance to when the parent is resized. */
export interface PinDef {
  h?: 'left' | 'right' | 'center' | 'both' | 'scale';
  v?: 'top' | 'bottom' | 'middle' | 'both' | 'scale';
}

/** What a page of a controller may change on an object. */
export interface PageState {
  x?: number;
  y?: number;
  width?: number;
  height?: number;
  scale?: Pair;
  alpha?: number;
  rotation?: number;
  color?: string;
  text?: string;
  icon?: string;
  fontSize?: number;
  grayed?: boolean;
  touchable?: boolean;
}

export interface GearDef {
  controller: string;
  /** The object shows only on these pages. Several such gears must all agree. */
  show?: number[];
  /** What changes on which page; a page that isn't named has the object's own values. */
  states?: Record<number, PageState>;
  /** Milliseconds in which places, sizes and alpha glide to the new page. */
  tween?: number;
}

export interface ChildBase {
  name: string;
  x: number;
  y: number;
  width: number;
  height: number;
  pin?: PinDef;
  alpha?: number;
  scale?: Pair;
  /** Degrees, clockwise. */
  rotation?: number;
  /** Point that rotation and scale turn around, as parts of the size. */
  pivot?: Pair;
  /** The pivot is also the point that x and y place. */
  anchor?: boolean;
  hidden?: boolean;
  grayed?: boolean;
  touchable?: boolean;
  tooltip?: string;
  data?: string;
  gears?: GearDef[];
  /** Name of the group the object belongs to. */
  group?: string;
}

export interface ImageChild extends ChildBase {
  type: 'image';
  /** Address of a picture: `ui://Package/name`. */
  src: string;
  color?: string;
  flip?: 'x' | 'y' | 'both';
  fill?: FillKind;
  amount?: number;
  tile?: boolean;
}

/**
 * How a picture is uncovered as its fill amount grows from 0 to 1. `clock` is what a hand has passed since
 * twelve, `countdown` what it still has before it.
 */
export type FillKind = 'left' | 'right' | 'top' | 'bottom' | 'clock' | 'countdown';

/** Shows a picture or a component by address, or a picture file by path. */
export interface LoaderChild extends ChildBase {
  type: 'loader';
  src?: string;
  /** How the picture sits in its frame; `none` keeps its natural size. */
  fit?: 'none' | 'contain' | 'cover' | 'stretch';
  /** The frame takes the size of the picture. */
  auto?: boolean;
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  fill?: FillKind;
  color?: string;
}

export interface TextStyle {
  /** `#rrggbb`. */
  color: string;
  size: number;
  /** Font family, or the address of number art. */
  font?: string;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  outline?: string;
  outlineWidth?: number;
  shadow?: string;
  leading?: number;
  spacing?: number;
}

export interface TextChild extends ChildBase {
  type: 'text' | 'rich' | 'input';
  text: string;
  style: TextStyle;
  /** `both`: the object fits the text; `height`: it wraps at its width; `none`: it wraps and cuts; `shrink`: the letters get smaller until it fits. */
  auto: 'both' | 'height' | 'none' | 'shrink';
  /** One line only, never wrapped. */
  single?: boolean;
  /** `{name}` or `{name=preset}` in the text are filled by code. */
  template?: boolean;
  prompt?: string;
  /** Characters an input takes, in the form of a character class: `0-9`. */
  restrict?: string;
  maxLength?: number;
  password?: boolean;
}

export interface ListChild extends ChildBase {
  type: 'list';
  /** Address of the cell component. */
  item: string;
  layout: 'column' | 'row' | 'grid' | 'grid-down' | 'pages';
  columns?: number;
  rows?: number;
  gap: Pair;
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  scroll?: 'none' | 'vertical' | 'horizontal' | 'both';
  /** A scroll bar is shown: its component's address. */
  bar?: string;
  select?: 'single' | 'multiple' | 'none';
  /** Controller whose page follows the selection. */
  controller?: string;
  virtual?: boolean;
  loop?: boolean;
  /** Cells that stand in the list from the start. */
  items?: { title?: string; icon?: string; name?: string; src?: string }[];
  margin?: Quad;
}

/** Another component used inside this one. */
export interface UseChild extends ChildBase {
  type: 'use';
  src: string;
  title?: string;
  icon?: string;
  selectedTitle?: string;
  selectedIcon?: string;
  titleColor?: string;
  titleSize?: number;
  checked?: boolean;
  /** The button shows this page of a controller of the component around it, and turns to it when clicked. */
  page?: { controller: string; index: number };
  /** Pages the used component's own controllers start on. */
  controllers?: Record<string, number>;
  value?: number;
  max?: number;
  items?: string[];
  /** Input inside a label-like component. */
  prompt?: string;
  maxLength?: number;
  restrict?: string;
  password?: boolean;
}

/** Rectangle, ellipse or polygon; without colours an empty place to put engine nodes into (a holder). */
export interface ShapeChild extends ChildBase {
  type: 'shape' | 'holder';
  shape?: 'rect' | 'ellipse' | 'polygon';
  color?: string;
  line?: string;
  lineWidth?: number;
  radius?: number;
  points?: number[];
}

/** Objects that show, hide and move as one; a flow places them one after the other and leaves out hidden ones. */
export interface GroupChild extends ChildBase {
  type: 'group';
  flow?: 'row' | 'column';
  gap?: number;
  align?: 'start' | 'center' | 'end';
  /** Name of the member that takes the room that the others leave. */
  stretch?: string;
}

/** Frames of a sheet file, played in place. */
interface MovieChild extends ChildBase {
  type: 'movie';
  src: string;
  playing?: boolean;
}

export type ChildDef =
  ImageChild | LoaderChild | TextChild | ListChild | UseChild | ShapeChild | GroupChild | MovieChild;

export interface TransitionDef {
  name: string;
  /** Starts when the component comes on display, and runs this often; −1 is endless. */
  auto?: number;
  steps: TransitionStep[];
}

export interface TransitionStep {
  /** Milliseconds from the start. */
  at: number;
  /** Name of the child; empty for the component itself. */
  target: string;
  /** Properties that glide (with a duration) or are set at that moment. */
  to: PageState & { visible?: boolean };
  from?: PageState;
  duration?: number;
  ease?: 'linear' | 'sineIn' | 'sineOut' | 'sineInOut' | 'cubicIn' | 'cubicOut' | 'bounceOut' | 'backOut';
  repeat?: number;
  yoyo?: boolean;
  /** A mark that code can hook into. */
  label?: string;
}
