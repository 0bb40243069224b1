/*
 * Passes the shared treasure pictures on under the name pictures.
 */
import { treasurePictures } from '../art/treasure';

export const pictures = treasurePictures;
