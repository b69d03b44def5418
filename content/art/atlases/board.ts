import {
  boardFrame,
  cellTints,
  chosenCell,
  clothCover,
  iceCover,
  iceSealedCover,
  ivyCover,
  producerGlow,
  sandCover,
  sandSealedCover,
  wantedCell,
} from '../cell';
import { orderPictures } from '../order';
import type { Pictures } from '../picture';

/** Pictures of the cells and of the order cards. */
export const boardPictures: Pictures = {
  'board/frame': boardFrame(),
  'cell/light': cellTints.light,
  'cell/dark': cellTints.dark,
  'cell/wanted': wantedCell(),
  'cell/covered': clothCover(),
  'cell/sealed-0': ivyCover(0),
  'cell/sealed-1': ivyCover(1),
  'cell/sealed-2': ivyCover(2),
  'cell/sand': sandCover(),
  'cell/sand-sealed': sandSealedCover(),
  'cell/ice': iceCover(),
  'cell/ice-sealed': iceSealedCover(),
  'cell/chosen': chosenCell(),
  'cell/glow': producerGlow(),
  ...orderPictures,
};
