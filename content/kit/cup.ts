import type { NodeData } from '../../src/engine/assets/format';
import { cups } from '../tables/cup-board';
import { node, type Place } from './node';
import { sprite } from './picture';

/** The trophy of a cup in this height. The width follows from it. */
export const trophySprite = (name: string, cupId: string, height: number, place: Place = {}) =>
  sprite(name, `remote/-cup/trophies/trophies#${cupId}`, {
    ...{ width: Math.round((height * 340) / 380), height },
    ...place,
  });

/** The trophies of all cups at the same place. `showCupPicture` shows one of them. */
export const trophyOfAnyCup = (name: string, height: number, place: Place = {}): NodeData =>
  node(
    name,
    place,
    ...cups.map(({ id }, index) =>
      trophySprite(id, id, height, index > 0 ? { active: false } : {}),
    ),
  );
