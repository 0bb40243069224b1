// The pictures of each feature. Add one line for a new feature.

export { soulPictures } from '../../../drawing/icons/souls';
export { brandedPictures } from './branded';
export { cardPictures } from './cards';
export { companionPictures } from './companions';
export { copyPictures } from './copies';
export { crossPictures } from './cross';
export { dailyRechargePictures } from './dailyRecharge';
export { dayPictures } from './days';
export { fashionPictures } from './fashions';
export { fusionPictures } from './fusion';
export { jobPictures } from './jobs';
export { medalPictures } from './medals';
export { paperPictures } from './papers';
export { petPictures } from './pets';
export { pursePictures } from './purses';
export { rechargePictures } from './recharge';
export { remedyPictures } from './remedies';
export { ringPictures } from './rings';
export { tierPictures } from './tiers';
export { treasurePictures } from './treasure';
export { turnPictures } from './turns';
