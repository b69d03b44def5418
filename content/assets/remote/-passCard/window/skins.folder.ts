import { passSkins } from '../../../../art/pass-skins';
import { icon, node, offerStage, sceneProp, titleRibbon } from '../../../../kit';
import { catOutfit, passAsset } from '../../../../kit/pass';

/** The upper part of each pass's windows, with its own background, title and icon for points. */
export const skins = Object.fromEntries(
  Object.entries(passSkins).map(([name, [role, token, , motif]]) => [
    `${name}.prefab`,
    offerStage(
      'stage',
      { role },
      sceneProp(motif, 62, -284, 72, 12),
      node(
        'prop',
        { x: -204, y: -26, angle: 4 },
        icon('hero', passAsset(`heroes#${name}`), 210),
        ...(name === 'pet' ? [catOutfit(92, -60, 18)] : []),
      ),
      sceneProp(token, 70, -104, 66, -12),
      sceneProp(motif, 46, -96, -84, -10),
      icon('token', token, 96, { active: false }),
      titleRibbon('ribbon', { text: `pass_title_${name}`, role, y: 178 }),
    ),
  ]),
);
