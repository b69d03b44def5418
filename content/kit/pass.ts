import type { NodeData } from '../../src/engine/assets/format';
import { passNames } from '../../src/passcard/model/pass-settings';
import { pressable } from './button';
import { confetti, sunburst } from './celebration';
import { full, node, prefab, ref, withAssets } from './node';
import { icon } from './picture';
import { label } from './text';
import { titleRibbon } from './window';

export const passAsset = (name: string): string => `remote/-passCard/window/${name}`;

/**
 * Adds the prefabs that a view needs to show the look of any pass on its node "skin", and the given
 * `prefabs`.
 */
export const withPassSkins = (root: NodeData, ...prefabs: string[]): NodeData =>
  withAssets(
    Object.fromEntries([
      ...passNames.map((name) => [`skin_${name}`, prefab(passAsset(`skins/${name}`))]),
      ...prefabs.map((name) => [name, prefab(passAsset(name))]),
    ]),
    root,
  );

/**
 * A ribbon and a crown for the cat, to fit a head of this size. `showBoughtOutfitParts` shows each
 * of them once the player has bought its track of the cat's pass.
 */
export const catOutfit = (headSize: number, x = 0, y = 0): NodeData =>
  node(
    'outfit',
    { x, y, scale: headSize / 100 },
    icon('middle', 'ribbon', 40, { x: 36, y: 26, angle: -20, active: false }),
    icon('high', 'crown', 50, { x: -6, y: 44, angle: 10, active: false }),
  );

/**
 * A celebration over the dimmed screen, with light, confetti and a title. A tap anywhere closes it.
 */
export const passCelebration = (name: string, title: string, ...prize: NodeData[]): NodeData =>
  node(
    name,
    {
      pin: full,
      components: [
        [
          'ViewOptions',
          {
            viewAnimationNode: ref('scene'),
            maskOpacity: 204,
            destroyWhenClose: true,
            destroyDelay: 60,
          },
        ],
      ],
    },
    node(
      'scene',
      {},
      ...sunburst(60),
      node('prize', { y: 60 }, ...prize),
      titleRibbon('ribbon', { text: title, role: 'honey', width: 400, y: 370, scale: 1.12 }),
      label('hint', { text: 'pass_tap', size: 29, look: 'pale', y: -400 }),
      confetti('confetti', 24, { y: 60 }),
    ),
    node('close_btn', pressable({ pin: full })),
  );
