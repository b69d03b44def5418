import {
  boardFrame,
  cellTints,
  chosenCell,
  coveredCell,
  iceCell,
  iceSealedCell,
  producerGlow,
  sandCell,
  sandSealedCell,
  sealedCell,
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
  'cell/covered': coveredCell(),
  'cell/sealed-0': sealedCell(0),
  'cell/sealed-1': sealedCell(1),
  'cell/sealed-2': sealedCell(2),
  'cell/sand': sandCell(),
  'cell/sand-sealed': sandSealedCell(),
  'cell/ice': iceCell(),
  'cell/ice-sealed': iceSealedCell(),
  'cell/chosen': chosenCell(),
  'cell/glow': producerGlow(),
  ...orderPictures,
};
