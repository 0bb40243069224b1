/**
 * The format of a built package of the interface. The layout build writes it to `res/gui/<Package>.json`, and the
 * toolkit builds components from it. The build uses only these types of the toolkit.
 */

/** The file `res/gui/<Package>.json`. The pictures of the package are in `res/gui/<Package>.webp`, its atlas. */
export interface PackageFile {
  name: string;
  /** Whether there is an atlas. Packages without pictures have none. */
  atlas: boolean;
  /** Pixels of the atlas per design pixel. All sizes in this file are in design pixels. */
  scale: number;
  images: Record<string, ImageDef>;
  fonts: Record<string, FontDef>;
  components: Record<string, ComponentDef>;
}

export interface ImageDef {
  /** Place in the atlas: x, y, width, height. */
  frame: Quad;
  /** Borders that keep their thickness when the picture is stretched: left, top, right, bottom. */
  slice?: Quad;
  /** Whether the build has drawn a placeholder because the picture doesn't exist yet. */
  standIn?: boolean;
}

/** Number art: a font whose characters are pictures of the package. */
export interface FontDef {
  /** Name of the picture for each character. */
  glyphs: Record<string, string>;
  lineHeight: number;
  /** Extra space between two characters; can be negative. */
  spacing: number;
}

export type Quad = [number, number, number, number];
export type Pair = [number, number];
export type ComponentKind = 'component' | 'button' | 'label' | 'progress' | 'slider' | 'combo';

/** The layout of a component. */
export interface ComponentDef {
  kind: ComponentKind;
  size: Pair;
  controllers: ControllerDef[];
  /** The last child is drawn on top. */
  children: ChildDef[];
  transitions: TransitionDef[];
  /** Whether content outside of the component is cut off, and in which directions it can be scrolled. */
  overflow?: 'hidden' | 'vertical' | 'horizontal' | 'both';
  /** Space between the edges and content that scrolls: left, top, right, bottom. */
  margin?: Quad;
  /** Name of the child whose shape is the visible part of the component. */
  mask?: string;
  /** Whether clicks between the children reach what lies behind the component. */
  through?: boolean;
  button?: {
    mode: 'common' | 'check' | 'radio';
    sound?: string;
    /** Scale while the button is pressed. */
    downScale?: number;
  };
  /** What the title of a progress bar shows. */
  titleAs?: 'percent' | 'value/max' | 'value' | 'max';
  /** Address of the component that contains a combo box's drop-down list. */
  popup?: string;
}

export interface ControllerDef {
  name: string;
  /** Names of the pages; pages without a name are ''. */
  pages: string[];
  /** Number of the first page that is shown; 0 if left out. */
  selected?: number;
}

/** The edges of its parent from which an object keeps its distance when the parent is resized. */
export interface PinDef {
  h?: 'left' | 'right' | 'center' | 'both' | 'scale';
  v?: 'top' | 'bottom' | 'middle' | 'both' | 'scale';
}

/** Properties of an object that a page of a controller can set. */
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

/** How the pages of one controller change an object. */
export interface GearDef {
  /** Name of the controller. */
  controller: string;
  /** The object is visible only on these pages. If several controllers name pages, all of them must allow it. */
  show?: number[];
  /** Properties by page number. On other pages the object has its own values. */
  states?: Record<number, PageState>;
  /** Milliseconds in which position, size, alpha and rotation change to those of the new page. */
  tween?: number;
}

/** Attributes that all elements of a layout can have. */
export interface ChildBase {
  /** '' for elements without a name. */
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
  /** The point around which the object is rotated and scaled, as a share of its size: 0.5, 0.5 is the middle. */
  pivot?: Pair;
  /** Whether x and y are the place of the pivot, not of the upper left corner. */
  anchor?: boolean;
  hidden?: boolean;
  grayed?: boolean;
  touchable?: boolean;
  tooltip?: string;
  data?: string;
  gears?: GearDef[];
  /** Name of the group that contains the object. */
  group?: string;
}

export interface ImageChild extends ChildBase {
  type: 'image';
  /** Address of a picture: `ui://Package/name`. */
  src: string;
  color?: string;
  /** The directions in which the picture is mirrored. */
  flip?: 'x' | 'y' | 'both';
  fill?: FillKind;
  /** The visible share of a picture with `fill`, from 0 to 1. */
  amount?: number;
  /** Whether the picture repeats instead of being stretched. */
  tile?: boolean;
}

/**
 * Which part of a picture is visible while its fill amount grows from 0 to 1. The first four name the edge at which the
 * part begins. `clock` is the part that a clock's hand has passed since twelve; `countdown` is the part that it hasn't
 * passed yet.
 */
export type FillKind = 'left' | 'right' | 'top' | 'bottom' | 'clock' | 'countdown';

/** Shows a picture or a component by address, or a picture file by path. */
export interface LoaderChild extends ChildBase {
  type: 'loader';
  src?: string;
  /** How the picture is fitted into the object's size; with `none` it keeps its own size. */
  fit?: 'none' | 'contain' | 'cover' | 'stretch';
  /** Whether the object takes the size of the picture. */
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
  /** Colour of the letters' outline. */
  outline?: string;
  outlineWidth?: number;
  /** Colour of a soft glow behind the letters. */
  shadow?: string;
  /** Extra space between lines. */
  leading?: number;
  /** Extra space between letters. */
  spacing?: number;
}

export interface TextChild extends ChildBase {
  type: 'text' | 'rich' | 'input';
  text: string;
  style: TextStyle;
  /**
   * What happens when text and object have different sizes:
   * - `both`: the object takes the size of the text.
   * - `height`: the text is wrapped at the object's width, and the object takes its height.
   * - `none`: the text is wrapped, and lines that don't fit are left out.
   * - `shrink`: the letters become smaller until the text fits into the width.
   */
  auto: 'both' | 'height' | 'none' | 'shrink';
  /** Whether the text is never wrapped. */
  single?: boolean;
  /** Whether the text contains variables, `{name}` or `{name=default}`, whose values code sets. */
  template?: boolean;
  /** Shown while a text input is empty. */
  prompt?: string;
  /** Characters that can be typed, as in the brackets of a regular expression: `0-9`. */
  restrict?: string;
  maxLength?: number;
  password?: boolean;
}

export interface ListChild extends ChildBase {
  type: 'list';
  /** Address of the component that shows a row. */
  item: string;
  /** `grid` fills row after row and grows downwards; `grid-down` fills column after column and grows to the right. */
  layout: 'column' | 'row' | 'grid' | 'grid-down' | 'pages';
  /** Of a grid or page; as many as fit if left out. */
  columns?: number;
  rows?: number;
  /** Space between the cells: horizontal, vertical. */
  gap: Pair;
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  scroll?: 'none' | 'vertical' | 'horizontal' | 'both';
  /** Address of the scroll bar's component; none if left out. */
  bar?: string;
  select?: 'single' | 'multiple' | 'none';
  /** Name of a controller whose current page is the selected row. */
  controller?: string;
  /** Whether the list has cells only for its visible rows. */
  virtual?: boolean;
  /** Whether the first row comes again after the last one. */
  loop?: boolean;
  /** Cells that the list contains from the beginning. */
  items?: { title?: string; icon?: string; name?: string; src?: string }[];
  margin?: Quad;
}

/** Another component that is used in this one. */
export interface UseChild extends ChildBase {
  type: 'use';
  /** Address of the component. */
  src: string;
  title?: string;
  icon?: string;
  selectedTitle?: string;
  selectedIcon?: string;
  titleColor?: string;
  titleSize?: number;
  checked?: boolean;
  /** A page of the component that contains the button. A click selects the page, and the button is selected with it. */
  page?: { controller: string; index: number };
  /** Numbers of the first pages of the used component's own controllers, by their names. */
  controllers?: Record<string, number>;
  /** Of a progress bar or slider. */
  value?: number;
  max?: number;
  /** Rows of a combo box. */
  items?: string[];
  // For components whose title is a text input; see `TextChild`.
  prompt?: string;
  maxLength?: number;
  restrict?: string;
  password?: boolean;
}

/** A rectangle, ellipse or polygon; or a holder, an empty place in which code shows an engine node. */
export interface ShapeChild extends ChildBase {
  type: 'shape' | 'holder';
  shape?: 'rect' | 'ellipse' | 'polygon';
  color?: string;
  /** Colour of the border. */
  line?: string;
  lineWidth?: number;
  /** Radius of a rectangle's corners. */
  radius?: number;
  /** Corners of a polygon: x, y, x, y … */
  points?: number[];
}

/** Objects that are shown, hidden and moved together. The objects name the group; they aren't children of it. */
export interface GroupChild extends ChildBase {
  type: 'group';
  /** Places the members one after the other. Hidden ones take no space. */
  flow?: 'row' | 'column';
  gap?: number;
  align?: 'start' | 'center' | 'end';
  /** Name of the member that takes the space that the others leave. */
  stretch?: string;
}

/** Plays a sprite sheet. */
interface MovieChild extends ChildBase {
  type: 'movie';
  /** Path of the sheet's file. */
  src: string;
  /** True if left out. */
  playing?: boolean;
}

export type ChildDef =
  ImageChild | LoaderChild | TextChild | ListChild | UseChild | ShapeChild | GroupChild | MovieChild;

/** An animation of a component and its children. */
export interface TransitionDef {
  name: string;
  /**
   * If given, the transition starts when the component comes onto the stage, and plays this many times; -1 is endless.
   */
  auto?: number;
  steps: TransitionStep[];
}

export interface TransitionStep {
  /** When the step begins, in milliseconds from the start of the transition. */
  at: number;
  /** Name of the child; '' for the component itself. */
  target: string;
  /** Properties with their new values. With a duration they change step by step, otherwise at once. */
  to: PageState & { visible?: boolean };
  /** Start values. Properties that are left out start at their present value. */
  from?: PageState;
  /** Milliseconds. */
  duration?: number;
  ease?: 'linear' | 'sineIn' | 'sineOut' | 'sineInOut' | 'cubicIn' | 'cubicOut' | 'bounceOut' | 'backOut';
  /** How many times the step is repeated after the first time. */
  repeat?: number;
  /** Whether every second time runs backwards. */
  yoyo?: boolean;
  /** Code can listen for the moment when the step with this label begins. */
  label?: string;
}
