// What each feature paints, a line each.
export { fusionPictures } from './fusion';
export { medalPictures } from './medals';
export { petPictures } from './pets';
