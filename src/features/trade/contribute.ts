import { contribute as shop } from './shop/contribute';

/** Brings buying and selling. */
export function contribute(): void {
  shop();
}
