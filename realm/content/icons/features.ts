// What each feature paints, a line each.
export { medalPictures } from './medals';
export { petPictures } from './pets';
