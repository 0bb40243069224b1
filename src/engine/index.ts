// The renderer is PixiJS. package.json names one exact version, because the engine replaces some of its methods and uses
// inner parts that a new version may change. These tests show whether a new version still fits:
// - display.ts replaces `addChildAt`, `setChildIndex` and `emit` of `Container`: engine.test.ts, text.test.ts.
// - DisplayNode.ts adds members to `Container` and replaces its `name`: Pointer.test.ts.
// - FlatNode.ts extends `RenderGroup`, calls `updateRenderGroupTransforms`, and reads what a group keeps about its nodes:
//   FlatNode.test.ts. It also adds a part to the renderer that fills its batches: tests/browser/components.test.ts.
// - pictures.ts replaces the `resource` of sources that are on the graphics card: Loader.test.ts.
import './display';
import './scrollRect';

export { Graphics as Drawing, Rectangle, Sprite, Texture } from 'pixi.js';
export { Clock, FrameOrder } from './Clock';
export { type Context2D, canvasTexture, makeCanvas, measureContext } from './canvas';
export { DisplayNode, type Rect, type Spot } from './DisplayNode';
export { Emitter, type NodeEvent } from './Emitter';
export type { EventTypes } from './EventTypes';
export { FlatNode } from './FlatNode';
export { setFetching } from './fetching';
export { colourMatrix, greyFilter, type MatrixRows } from './filters';
export { loadMissingFont, OWN_FONT } from './fonts';
export { Host, type NativeClass, type NativeShell } from './Host';
export { KeyInfo } from './KeyInfo';
export { Loader, LoadPriority, type ResourceRequest, type ResourceType } from './Loader';
export { Pointer } from './Pointer';
export { PointerInfo } from './PointerInfo';
export { decodeAhead, freeMemory, NinePart, TiledSprite } from './pictures';
export { reportCaught, runSafely } from './runSafely';
export { Sheet } from './Sheet';
export { SheetMovie } from './SheetMovie';
export { Socket, setSocketMaker } from './Socket';
export { Sound } from './Sound';
export { Stage } from './Stage';
export { Storage } from './Storage';
export { TextBridge } from './TextBridge';
export { Ease, type Motion, Tween } from './Tween';
