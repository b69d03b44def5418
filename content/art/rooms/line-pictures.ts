/*
 * Turns the parts of one line of furniture into separate pictures, keyed by name, plus one of its
 * cut-out. The parts of all steps are flattened into one record, so a repeated name would replace
 * the earlier picture.
 */
import type { Picture, Pictures } from '../picture';
import { at, type Box } from '../svg';
import { cutOut, lineNamed, type Part, type RoomArt } from './room-art';
import { silhouetteReach } from './silhouette';

/** Its frame, and the bone that shows it. */
export const cutOutPicture = 'cut-out';

export function linePictures(room: RoomArt, name: string): Pictures {
  const line = lineNamed(room, name);
  const unbuilt = cutOut(line);
  return {
    [cutOutPicture]: pictureOf(unbuilt.area, unbuilt.svg, silhouetteReach),
    ...partPictures(line.steps.flat()),
  };
}

/** Each part under its name, and its other looks under theirs. */
export const partPictures = (parts: readonly Part[]): Pictures =>
  Object.fromEntries(
    parts.flatMap(({ name, area, svg, glow = '', reach = 36, looks }) =>
      Object.entries({ [name]: glow + svg, ...looks }).map(([look, drawn]) => [
        look,
        pictureOf(area, drawn, reach),
      ]),
    ),
  );

/**
 * Moves the drawing from room coordinates to the picture's own origin. Sizes are rounded up, so a
 * fraction never cuts off an edge.
 */
const pictureOf = ({ x, y, width, height }: Box, svg: string, reach: number): Picture => ({
  width: Math.ceil(width),
  height: Math.ceil(height),
  overhang: [reach, reach, reach, reach],
  svg: at(-x, -y, svg),
});
