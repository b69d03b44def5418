/*
 * Builds the two windows that explain the kitchen event, along with their scene and small
 * pictures. One lists three rules; the other shows six steps as a grid of cards, whose window
 * height is worked out from the rows.
 */
import { chefHat, kitchenScene } from '../../../../art/chef-kitchen';
import { machinePictures } from '../../../../art/chef-machines';
import { button, card, icon, label, node, pressable, sprite, textPill } from '../../../../kit';
import { CHEF, chefLook } from '../../../../kit/chef';
import { EVENT_HEAD, eventWindow, ruleWindow } from '../../../../kit/event';

const oven = sprite('icon', `${CHEF}/rule/parts#oven`, { width: 108, height: 90 });

/**
 * A string is the name of an icon, anything else a finished node. The position also selects the
 * text, from `chef_pass_step_1` to `chef_pass_step_6`.
 */
const steps = ['pickup-truck', 'tomato', oven, 'pizza', 'bellhop-bell', 'wrapped-gift'];
const ROW = 196;
/**
 * Room for the head, two rows of steps and 168 for the foot. A seventh step would need a third row
 * here.
 */
const height = EVENT_HEAD + 2 * ROW + 168;
/**
 * 96 above the lower edge. The button, 104 high, thus covers 44 to 148 and stays within the foot's
 * 168.
 */
const foot = 96 - height / 2;

/**
 * Fills three columns row by row, measured from the top of the grid. Index 4 gives column 1 and
 * row 1, so x is 0 and y is -196 * 1.5 = -294. Cards are 12 smaller than their cells both ways,
 * which forms the gaps.
 */
const step = (picture: (typeof steps)[number], index: number) =>
  card(
    `step${index + 1}`,
    {
      x: ((index % 3) - 1) * 212,
      y: -ROW * (Math.floor(index / 3) + 0.5),
      width: 200,
      height: 184,
    },
    node('picture', { y: 24 }, typeof picture === 'string' ? icon('icon', picture, 96) : picture),
    textPill('number', { role: 'honey', string: String(index + 1), width: 44, x: -66, y: 66 }),
    label('words', { text: `chef_pass_step_${index + 1}`, y: -52, width: 176 }),
  );

export const rule = {
  'scene.picture': kitchenScene,
  'parts.atlas': { hat: chefHat, oven: machinePictures.oven },
  'chef_rule_view.prefab': ruleWindow('chef_rule_view', chefLook, {
    title: 'chef_title',
    button: 'chef_make',
    steps: [
      ['tomato', 'chef_rule_1', 'chef_rule_1_note'],
      [oven, 'chef_rule_2', 'chef_rule_2_note'],
      ['bellhop-bell', 'chef_rule_3', 'chef_rule_3_note'],
    ],
  }),
  'chef_pass_card_rule_view.prefab': eventWindow(
    'chef_pass_card_rule_view',
    chefLook,
    { title: 'pass_title_chef', height, isRule: true },
    // Catches all taps that miss the buttons, also next to the window.
    node('maskButton', pressable({ width: 2000, height: 3000 })),
    node('steps', { y: height / 2 - EVENT_HEAD }, ...steps.map(step)),
    button('collectButton', { text: 'chef_make', height: 104, y: foot }),
    label('over', { text: 'activity_offline', size: 38, look: 'soft', y: foot }),
  ),
};
