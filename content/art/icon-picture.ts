import type { Picture } from './picture';
import { icon } from './svg';

/** An icon on its own; large enough for the largest place in which it is shown. */
export function iconPicture(name: string, size = 96): Picture {
  return { width: size, height: size, svg: icon(name, size / 2, size / 2, size) };
}
