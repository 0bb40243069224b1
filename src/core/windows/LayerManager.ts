import { DisplayNode } from '../../engine';

const layer = (name: string) => {
  const node = new DisplayNode();
  node.name = name;
  return node;
};

/** The layers of the stage, from back to front. All scenes share them. */
export const LayerManager = {
  LAYER_MAP: layer('map'),
  LAYER_MAIN: layer('main'),
  LAYER_UI: layer('interface'),
  LAYER_NOTIFY: layer('notice'),
  LAYER_OTHER: layer('other'),
};
