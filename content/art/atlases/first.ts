import { firstNames } from '../first-names';
import type { Pictures } from '../picture';
import { commonPictures } from './common';

const divided = (first: boolean): Pictures =>
  Object.fromEntries(
    Object.entries(commonPictures).filter(([name]) => firstNames.has(name) === first),
  );

export const firstPictures = divided(true);
export const laterPictures = divided(false);
