import type { Picture, Pictures } from '../picture';
import { at, type Box } from '../svg';
import { cutOut, lineNamed, type Part, type RoomArt } from './room-art';
import { silhouetteReach } from './silhouette';

/** Its frame, and the bone that shows it. */
export const cutOutPicture = 'cut-out';
const reachOf = ({ reach = 36 }: Part): number => reach;

export function linePictures(room: RoomArt, name: string): Pictures {
  const line = lineNamed(room, name);
  const unbuilt = cutOut(line);
  const pictures: Record<string, Picture> = {
    [cutOutPicture]: pictureOf(unbuilt.area, unbuilt.svg, silhouetteReach),
  };
  for (const part of line.steps.flat()) {
    const add = (name: string, svg: string) => {
      pictures[name] = pictureOf(part.area, svg, reachOf(part));
    };
    add(part.name, (part.glow ?? '') + part.svg);
    for (const [name, svg] of Object.entries(part.looks ?? {})) add(name, svg);
  }
  return pictures;
}

const pictureOf = ({ x, y, width, height }: Box, svg: string, reach: number): Picture => ({
  width: Math.ceil(width),
  height: Math.ceil(height),
  overhang: [reach, reach, reach, reach],
  svg: at(-x, -y, svg),
});
