import type { NodeData } from '../../src/engine/assets/format';
import type { RoleName } from '../art/palette';
import { button } from './button';
import { confetti } from './celebration';
import { animatedNpc } from './lane';
import { node, type Place, withAssets } from './node';
import { offerSceneY, offerStage, sceneProp } from './offer-window';
import { icon, sprite } from './picture';
import { label, sentence } from './text';
import { sunkenPanel, window } from './window';

export const TASK_PASS = 'remote/-passCard/mainLineBp';

/**
 * The atlas with the icons of tasks. Views that call `showTaskIcon` must have it among their
 * assets.
 */
export const taskAtlas = { tex: { $asset: `${TASK_PASS}/tex`, type: 'atlas' } };

/** Icon of the thing that a task counts, on a disc of 96. */
export const taskIcon = (name: string, place: Place = {}): NodeData =>
  sprite(
    name,
    `${TASK_PASS}/tex#task_bg_1`,
    place,
    sprite('icon', `${TASK_PASS}/tex#icon01`, { width: 66, height: 66, y: 1 }),
  );

interface Announcement {
  readonly title: string;
  readonly role: RoleName;
  readonly npc: Parameters<typeof animatedNpc>[1];
  readonly go: string;
}

const HEIGHT = 860;

/** A window in which an NPC tells the player about the task pass, above three pictures. */
export const taskPassAnnouncementWindow = (
  name: string,
  { title, role, npc, go }: Announcement,
  ...pictures: NodeData[]
): NodeData =>
  withAssets(
    taskAtlas,
    window(
      name,
      { title, width: 690, height: HEIGHT },
      offerStage(
        'scene',
        { role, y: offerSceneY(HEIGHT) },
        sceneProp('ribbon', 104, -224, -30, 14),
        sceneProp('sparkles', 60, -256, 72, -10),
        sceneProp('clipboard', 120, 206, -28, -12),
        sceneProp('ribbon', 58, 262, 76, -16),
        animatedNpc('npc', npc, { y: -160, scale: 1.5 }),
      ),
      label('headline', { size: 50, width: 600, y: 34 }),
      sunkenPanel(
        'well',
        { y: -98, width: 590, height: 160 },
        node('pictures', { scale: 1.3 }, ...pictures),
      ),
      sentence('message', { size: 27, lines: 2, width: 610, y: -232 }),
      button('go_btn', { text: go, height: 104, y: -340 }),
      confetti('confetti', 20, { y: 200 }),
    ),
  );

const placeOf = (index: number): Place => ({ x: (index - 1) * 140 });

/** Icons of the three things that today's tasks count. */
export const todaysTaskIcons = (): NodeData[] =>
  [0, 1, 2].map((index) => taskIcon('task', placeOf(index)));

export const prizeIcons = (...names: string[]): NodeData[] =>
  names.map((name, index) =>
    sprite(
      'prize',
      'tile/reward',
      { ...placeOf(index), width: 96, height: 96 },
      icon('icon', name, 72, { y: 3 }),
    ),
  );
