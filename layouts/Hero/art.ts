/*
 * Hands on the shared companion pictures, the same object and not a copy.
 */
import { companionPictures } from '../art/companions';

export const pictures = companionPictures;
