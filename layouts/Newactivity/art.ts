/*
 * Passes on the shared function pictures under the name `pictures`, unchanged.
 */
import { functionPictures } from '../art/news';

export const pictures = functionPictures;
