export { growthPictures as pictures } from '../art/growth';
