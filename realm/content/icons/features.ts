// What each feature paints, a line each.

export { soulPictures } from '../../../drawing/icons/souls';
export { brandedPictures } from './branded';
export { cardPictures } from './cards';
export { copyPictures } from './copies';
export { crossPictures } from './cross';
export { dailyRechargePictures } from './dailyRecharge';
export { dayPictures } from './days';
export { fashionPictures } from './fashions';
export { fusionPictures } from './fusion';
export { jobPictures } from './jobs';
export { medalPictures } from './medals';
export { petPictures } from './pets';
export { rechargePictures } from './recharge';
export { ringPictures } from './rings';
export { treasurePictures } from './treasure';
export { turnPictures } from './turns';
