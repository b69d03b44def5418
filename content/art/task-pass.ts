/*
 * Composes the task pictures as SVG strings, once, when the module loads. Each row of `grounds`
 * becomes a disc whose key is `task_bg_` followed by the enum's value, so another value in the
 * enum also renames the picture. The icons stand beside the discs under fixed keys.
 */
import { TaskDetailType } from '../../src/player/resource-type';
import { iconPicture } from './icon-picture';
import { colors, type RoleName, roles } from './palette';
import type { Picture, Pictures } from './picture';
import { disc, icon, vertical } from './svg';

/** Colour of the disc behind a task's icon, by what the task counts. */
const grounds: readonly (readonly [TaskDetailType, RoleName])[] = [
  [TaskDetailType.POWER, 'grape'],
  [TaskDetailType.STAR, 'rose'],
  [TaskDetailType.OREDER, 'jade'],
  [TaskDetailType.DIAMOND, 'sky'],
  [TaskDetailType.MERGEOBJ, 'honey'],
  [TaskDetailType.MERGECOUNT, 'honey'],
];

function ground(role: RoleName): Picture {
  const { light, base } = roles[role];
  const air = vertical([
    [0, colors.white],
    [1, light],
  ]);
  // The white disc sits 1 higher than the coloured one, which leaves a rim 3 thick at the top (47
  // - 44) and 5 thick at the bottom (96 - 91).
  return {
    width: 96,
    height: 96,
    svg: disc(48, 48, 48, base) + disc(48, 47, 44, colors.white) + disc(48, 47, 41, air),
  };
}

const twice = (name: string): Picture => ({
  width: 96,
  height: 96,
  svg: icon(name, 32, 44, 70) + icon(name, 64, 54, 70),
});

export const taskPictures: Pictures = {
  ...Object.fromEntries(grounds.map(([detail, role]) => [`task_bg_${detail}`, ground(role)])),
  icon01: iconPicture('high-voltage'),
  icon02: iconPicture('star'),
  icon03: iconPicture('shopping-bags'),
  icon04: iconPicture('gem-stone'),
  icon06: twice('tulip'),
  /** Replaces the icon of energy while the double bet is on. */
  icon07: twice('high-voltage'),
};
