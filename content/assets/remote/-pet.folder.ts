/*
 * Defines the art and prefabs of the pet event in one object, whose keys are paths inside the -pet
 * folder. The cat and bowl are built first and go into the entrance card, while the shared look
 * feeds the rule window. Several parts refer to pictures by path, so those strings must match the
 * keys of the object.
 */
import { itemPicture } from '../../art/items';
import { emptyBowl, petScene } from '../../art/pet';
import {
  type EventLook,
  entranceCard,
  icon,
  label,
  node,
  orderCard,
  orderClock,
  questionWindow,
  ruleWindow,
  sceneProp,
  sprite,
} from '../../kit';
import { catOutfit } from '../../kit/pass';

/**
 * For example, snack(3) gives remote/-pet/window/snacks#3, so only levels that the snacks atlas
 * lists, 2, 3 and 5, have a picture.
 */
const snack = (level: number): string => `remote/-pet/window/snacks#${level}`;
const role = 'sky';

const look: EventLook = {
  role,
  scene: 'remote/-pet/window/scene',
  cast: [
    sceneProp('cat', 210, -4, -10),
    sceneProp(snack(3), 110, -178, -62),
    sceneProp('yarn', 92, 176, -66, 12),
    sceneProp('red-heart', 46, -110, 52, 14),
  ],
};

/**
 * The keys become the names of the icon nodes. All three faces lie in the same place, so only one
 * should be visible at a time.
 */
const faces = {
  hungry: 'cat-face',
  eating: 'grinning-cat-with-smiling-eyes',
  playing: 'smiling-cat-with-heart-eyes',
};

/**
 * The cat. Its face shows its mood, and it wears something for each paid track that the player has
 * bought.
 */
const cat = node(
  'seat',
  { y: 26 },
  node(
    'cat',
    {},
    node('faces', {}, ...Object.entries(faces).map(([mood, face]) => icon(mood, face, 108))),
    catOutfit(100),
  ),
);

/**
 * The fish come before the dish, so the dish is drawn over them and they seem to lie in it. Each
 * fish is 4 higher than the one before, at y 2, 6 and 10.
 */
const bowl = node(
  'bowl',
  { x: -58, y: 16 },
  node(
    'food',
    {},
    ...[-14, 12, 0].map((x, index) => icon('fish', 'fish', 36, { x, y: 2 + index * 4 })),
  ),
  sprite('dish', 'remote/-pet/entrance/bowl', { scale: 0.9 }),
);

/**
 * Renaming window/scene.picture or window/snacks.atlas also means changing the paths in look and
 * snack.
 */
export const pet = {
  'entrance/bowl.picture': emptyBowl,
  'entrance/prefab/pet_entrance.prefab': entranceCard('pet_entrance', {
    role,
    token: 'fish',
    figure: [cat, bowl],
  }),

  'order/pet_limit_task_bottom.prefab': orderCard(
    'pet_limit_task_bottom',
    icon('paws', 'paw-prints', 50, { y: 108, angle: 16, pin: { left: -6 } }),
    node(
      'prompt',
      { y: 62, width: 96, height: 44, pin: { right: 8 } },
      icon('fish', 'fish', 44, { x: -28 }),
      label('bonus', { string: '×22', size: 28, look: 'number', x: 22, width: 60 }),
    ),
    orderClock(),
  ),

  'window/scene.picture': petScene,
  'window/snacks.atlas': {
    2: itemPicture('snack:2'),
    3: itemPicture('snack:3'),
    5: itemPicture('snack:5'),
  },
  'window/pet_rule_view.prefab': ruleWindow('pet_rule_view', look, {
    title: 'pass_title_pet',
    button: 'pass_understood',
    steps: [
      [snack(2), 'pet_rule_1', 'pet_rule_note_1'],
      [snack(5), 'pet_rule_2', 'pet_rule_note_2'],
      ['smiling-cat-with-heart-eyes', 'pet_rule_3', 'pet_rule_note_3'],
    ],
  }),
  'window/pet_use_prompt_view.prefab': questionWindow('pet_use_prompt_view', {
    title: 'pet_use_title',
    role,
    icon: 'weary-cat',
    question: { text: 'pet_use_question' },
    buttons: [
      { name: 'use_btn', text: 'pet_use_now', role: 'sky', deliberate: true },
      { name: 'keep_btn', text: 'pet_use_keep' },
    ],
  }),
};
