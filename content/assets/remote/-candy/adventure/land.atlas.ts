/*
 * Collects the candy map's pictures under the frame names by which the map's prefab requests them.
 */
import {
  candyCastle,
  candyfloss,
  candyHouses,
  icingHem,
  icingPatch,
  roadPiece,
  roadStop,
} from '../../../../art/candy';
import type { Picture } from '../../../../art/picture';

/**
 * Houses are numbered from 1, as the rooms are: the first picture becomes "house_1".
 */
export const candyMapPictures: Readonly<Record<string, Picture>> = {
  ...Object.fromEntries(candyHouses.map((house, index) => [`house_${index + 1}`, house])),
  hem: icingHem,
  castle: candyCastle,
  road: roadPiece,
  stop: roadStop,
  mint: icingPatch('#CDF5E3'),
  cream: icingPatch('#FFF4DC'),
  candyfloss,
};
