export { turnPictures as pictures } from '../art/growth';
