import type { Picture, Pictures } from '../picture';
import { at, type Box } from '../svg';
import { type Furniture, furnitureSilhouette, type Part, type RoomArt } from './room-art';
import { silhouetteReach } from './silhouette';

export const furniturePictures = ({ steps }: Furniture): Pictures => partPictures(steps.flat());

/**
 * The silhouettes of all objects of a room, in one atlas. A new room shows its objects only as
 * silhouettes, so no other texture has to load for them.
 */
export const silhouettePictures = ({ furniture }: RoomArt): Pictures =>
  Object.fromEntries(
    furniture.map((object) => {
      const { area, svg } = furnitureSilhouette(object);
      return [object.name, pictureOf(area, svg, silhouetteReach)];
    }),
  );

/**
 * Returns the pictures of all parts. A part's usual picture has the name of the part, and its other
 * looks have names of their own.
 */
export const partPictures = (parts: readonly Part[]): Pictures =>
  Object.fromEntries(
    parts.flatMap(({ name, area, svg, glow = '', reach = 36, looks }) =>
      Object.entries({ [name]: glow + svg, ...looks }).map(([look, drawn]) => [
        look,
        pictureOf(area, drawn, reach),
      ]),
    ),
  );

const pictureOf = ({ x, y, width, height }: Box, svg: string, reach: number): Picture => ({
  width: Math.ceil(width),
  height: Math.ceil(height),
  overhang: [reach, reach, reach, reach],
  svg: at(-x, -y, svg),
});
