import type { NodeData, PropValue } from '../../src/engine/assets/format';
import { atlasOfPicture } from '../art/homes';
import { node, type Place, withComponent } from './node';

/** The name as content/art/README.md has it, "atlas path#name", or the path of a lone picture. */
export function frame(name: string): PropValue {
  if (/#|^(gameassets|remote)\//.test(name)) return { $frame: name };
  return { $frame: `${atlasOfPicture(name)}#${name}` };
}

export interface PicturePlace extends Place {
  /** Multiplied with the picture's own colours. */
  readonly color?: string;
  readonly flipX?: boolean;
}

/** A picture as a whole, in its own size unless the place has one. */
export function sprite(
  name: string,
  picture: string,
  { color, flipX, ...place }: PicturePlace = {},
  ...children: NodeData[]
): NodeData {
  const look = { frame: frame(picture), color, flipX };
  return node(name, withComponent(place, 'Sprite', look), ...children);
}

/** On tablets and unfolded phones a wide picture is not wide enough: its mirror image goes on at both sides. */
export const mirrorWings = (picture: string, width: number, place: PicturePlace = {}): NodeData[] =>
  [1 - width, width - 1].map((x) => sprite('wing', picture, { ...place, x, flipX: true }));

/** A picture whose borders keep their size while the rest is stretched. */
export function plate(
  name: string,
  picture: string,
  { color, ...place }: PicturePlace,
  ...children: NodeData[]
): NodeData {
  const look = { frame: frame(picture), type: 'sliced', color };
  return node(name, withComponent(place, 'Sprite', look), ...children);
}

/** A host may want its own sign in their place. */
const videoSigns: ReadonlySet<string> = new Set(['icon/clapper-board', 'badge/video']);

/** `picture` is the icon's name without "icon/", or any frame that has a "/" in its name. */
export const icon = (
  name: string,
  picture: string,
  size: number,
  place: PicturePlace = {},
  ...children: NodeData[]
): NodeData => {
  const whole = picture.includes('/') ? picture : `icon/${picture}`;
  const sized = { width: size, height: size, ...place };
  const own = videoSigns.has(whole)
    ? withComponent(sized, 'VideoIcon', { tt: frame('icon_video_tt') })
    : sized;
  return sprite(name, whole, own, ...children);
};
