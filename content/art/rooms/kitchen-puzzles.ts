/*
 * Turns one small table of questions and answers into the pictures and the prefab data of the
 * kitchen's puzzles. Each entry yields two pictures and one puzzle for the editor, tied together
 * by its `id`. All animations act on the node `puzzle_cat`, which starts inactive: the initial
 * animations make it visible, and those for success hide it again.
 */
import type { PropValue } from '../../../src/engine/assets/format';
import { RoomPuzzleAnimationType } from '../../../src/rooms/puzzle/puzzle-data';
import { node, ref, sprite } from '../../kit';
import type { Picture, Pictures } from '../picture';
import { icon } from '../svg';

/** The kitchen begins with a cat that wants something. */
const puzzles = [
  { id: 1, question: 'puzzle_hungry', right: 'fish', wrong: 'cactus' },
  { id: 2, question: 'puzzle_cold', right: 'scarf', wrong: 'soft-ice-cream', failForward: true },
] as const;

const { OBJECT_SPINE, NODE_VISIBLE } = RoomPuzzleAnimationType;
/**
 * This name has to match the node in `nodes` below.
 */
const target = ref('puzzle_cat');
/**
 * Both poses loop; only the name and `keep` differ between question, right answer and wrong
 * answer.
 */
const sits = (name: 'Happy' | 'Sad', keep: number): PropValue => ({
  type: OBJECT_SPINE,
  target,
  name,
  loop: true,
  keep,
});
const isThere = (nodeVisible: boolean): PropValue => ({ type: NODE_VISIBLE, target, nodeVisible });

/**
 * 66 is half of 132 and centres the icon, so these numbers change together.
 */
const picture = (name: string): Picture => ({
  width: 132,
  height: 132,
  svg: icon(name, 66, 66, 132),
});

/**
 * Puzzle 1 gives `puzzle_1_right` with the fish and `puzzle_1_wrong` with the cactus.
 */
const pictures: Pictures = Object.fromEntries(
  puzzles.flatMap(({ id, right, wrong }) => [
    [`puzzle_${id}_right`, picture(right)],
    [`puzzle_${id}_wrong`, picture(wrong)],
  ]),
);

/** For the prefab of the room: what its editor knows, and who takes part. */
export const kitchenPuzzles = {
  assets: { 'textures/puzzle.atlas': pictures },
  editor: {
    initPuzzleAnimations: [isThere(true), sits('Sad', 0)],
    successPuzzleAnimations: [isThere(false)],
    puzzles: puzzles.map(({ id, question, ...rest }) => ({
      id,
      question,
      failForward: 'failForward' in rest,
      initAnimations: [sits('Sad', 0.6)],
      fineItem: { choiceAnimations: [sits('Happy', 2.4)] },
      failItem: { choiceAnimations: [sits('Sad', 1.2)], idleAnimations: [sits('Sad', 0.3)] },
      wrongNode: target,
      focusAnimation: { focusNode: ref('puzzle_cat_face'), focusScale: 1.35, duration: 0.4 },
    })),
  },
  nodes: [
    node(
      'puzzle_cat',
      {
        x: 6,
        y: -330,
        scale: 1.25,
        active: false,
        components: [['Skeleton', { data: { $asset: 'gameassets/room/cat', type: 'skeleton' } }]],
      },
      sprite('shadow', 'shade', { width: 170, height: 40 }),
      node('puzzle_cat_face', { y: 90 }),
    ),
  ],
};
