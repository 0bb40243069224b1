import { DisplayNode } from '../../engine';

const layer = (name: string) => {
  const node = new DisplayNode();
  node.name = name;
  return node;
};

/** The layers of every scene, from the map below the windows to what lies above everything. */
export const LayerManager = {
  LAYER_MAP: layer('map'),
  LAYER_MAIN: layer('main'),
  LAYER_UI: layer('interface'),
  LAYER_NOTIFY: layer('notice'),
  LAYER_OTHER: layer('other'),
};
