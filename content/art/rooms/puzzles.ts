import { AudioPath } from '../../../src/core/audio-path';
import type { AnimationData, PropValue } from '../../../src/engine/assets/format';
import { RoomPuzzleAnimationType } from '../../../src/rooms/puzzle/puzzle-data';
import { node, ref } from '../../kit';
import { colors } from '../palette';
import type { Picture } from '../picture';
import { at, icon, line } from '../svg';
import { cat } from './cat';
import { catRig, danceMotion, danceTime, type Motion, mopeMotion, type Prop } from './cat-rig';
import type { Drawing } from './drawing';
import { arrivals } from './furniture-skeleton';
import { smoothKeys } from './parts';
import { type RoomArt, roomFolder } from './room-art';
import { type Puzzles, relativeToMiddle } from './room-prefab';
import { ovalPath } from './soft';

/*
 * A room may begin with a cat in trouble. Each puzzle shows the trouble, and each answer shows what
 * it does to the cat. Whatever has helped stays with the cat, and the cat stays in the room.
 */

interface Answer {
  /** The picture on the answer's button: the name of an icon, or a drawing. */
  readonly sign: string | Drawing;
  /** Things that land on the cat after this answer. */
  readonly props: readonly Prop[];
}

export interface CatPuzzle {
  /** Key of the question in the language table. */
  readonly question: string;
  readonly mood: keyof typeof troubles;
  /** Things that show the trouble. They disappear after the right answer. */
  readonly trouble: readonly Prop[];
  /**
   * The right answer. What it gives the cat stays in later puzzles, unless a puzzle shows the same
   * thing as its trouble.
   */
  readonly right: Answer;
  readonly wrong: Answer;
  /** Whether the wrong answer's button comes first. */
  readonly failForward?: boolean;
}

const round = 2;
const shakes = (seconds: number, count: number, by: number) =>
  smoothKeys(seconds, 0, ...Array.from({ length: count }, (_, index) => (index % 2 ? by : -by)), 0);

const troubles = {
  sad: mopeMotion,
  shivering: {
    cat: { x: shakes(round, 31, 2.5), scaleY: [[0, 0.95]] },
    tail: { angle: [[0, 22]] },
    head: { y: [[0, -6]], angle: shakes(round, 21, 1.5), picture: [[0, 'shivering']] },
  },
} satisfies Record<string, Motion>;

/**
 * Seconds after an answer: until its props have landed on the cat, until the fright about a wrong
 * answer ends, and until the joy about the right one ends.
 */
const landing = 0.3;
const fright = 1.5;
const joy = landing + 2 * danceTime;

const jumpsInFright: Motion = {
  cat: {
    y: [
      [landing, 0, 'sineOut'],
      [landing + 0.14, 34, 'sineIn'],
      [landing + 0.32, 0],
    ],
    scaleY: [
      [landing, 0.95],
      [landing + 0.1, 1.12],
      [landing + 0.34, 0.9],
      [landing + 0.5, 1],
    ],
    angle: shakes(fright, 9, 2),
  },
  tail: {
    angle: [
      [landing, 0],
      [landing + 0.1, 26],
    ],
  },
  head: { picture: [[0, 'startled']] },
};

const showing = (props: readonly Prop[], keys = (prop: Prop) => prop.life): Motion =>
  Object.fromEntries(
    props.map((prop) => [prop.name, { picture: [[0, prop.name]], ...keys(prop) }]),
  );

const landed = (props: readonly Prop[]): Motion =>
  showing(props, ({ comes = 'up' }) => arrivals[comes](0));

/** Returns the props that the cat keeps from the first `count` puzzles. */
function keptAfter(puzzles: readonly CatPuzzle[], count: number): Prop[] {
  const passing = puzzles.flatMap(({ trouble }) => trouble);
  return puzzles
    .slice(0, count)
    .flatMap(({ right }) => right.props)
    .filter((prop) => !passing.includes(prop));
}

function animationsOf(puzzles: readonly CatPuzzle[]): Record<string, AnimationData> {
  const animations: Record<string, AnimationData> = {};
  puzzles.forEach(({ mood, trouble, right, wrong }, index) => {
    const kept = keptAfter(puzzles, index);
    const before = showing([...kept, ...trouble]);
    const add = (name: string, duration: number, ...motions: readonly Motion[]) => {
      animations[`${name}${index + 1}`] = { duration, bones: Object.assign({}, ...motions) };
    };
    add('Trouble', round, troubles[mood], before);
    add('Wrong', fright, jumpsInFright, before, landed(wrong.props));
    add('Worse', round, troubles[mood], before, showing(wrong.props));
    add(
      'Right',
      landing + 0.25,
      { head: { picture: [[0, 'head']] } },
      showing(kept),
      landed(right.props),
    );
    add('Glad', danceTime, danceMotion, showing([...kept, ...right.props]));
  });
  const breathes = Object.fromEntries(cat(0, 0).map(({ name, life = {} }) => [name, life]));
  // The cat moves for four seconds of each round and is still for the rest.
  animations.Content = {
    duration: 10,
    bones: { ...breathes, ...showing(keptAfter(puzzles, puzzles.length)) },
  };
  return animations;
}

const signSize = 132;

function signPicture({ sign }: Answer): Picture {
  const [size, middle] = [{ width: signSize, height: signSize }, signSize / 2];
  if (typeof sign === 'string') return { ...size, svg: icon(sign, middle, middle, signSize) };
  const [x, y, width, height] = sign.area;
  const scale = (signSize - 12) / Math.max(width, height);
  return {
    ...size,
    svg: at(
      middle - (x + width / 2) * scale,
      middle - (y + height / 2) * scale,
      sign.svg,
      0,
      scale,
    ),
  };
}

const ring = ovalPath(140, 150, 126, 136);
const border: Picture = {
  width: 280,
  height: 300,
  svg: line(ring, '#FFD45C', 18, { opacity: 0.6 }) + line(ring, colors.white, 7),
};

const target = ref('puzzle_cat');
const plays = (
  name: string,
  timing: { delay?: number; keep?: number; loop?: boolean },
  sound?: string,
): PropValue => ({
  type: RoomPuzzleAnimationType.OBJECT_SPINE,
  target,
  name,
  loop: true,
  ...timing,
  ...(sound && { sound, soundDelay: timing.delay }),
});

/**
 * Makes the puzzles of a room. The cat sits at `x`, `foot`, where no furniture may appear later.
 */
export function catPuzzles(
  room: RoomArt,
  x: number,
  foot: number,
  puzzles: readonly CatPuzzle[],
): Puzzles {
  const path = `${roomFolder(room)}/-spines/cat/cat`;
  const props = new Set(
    puzzles.flatMap(({ trouble, right, wrong }) => [...trouble, ...right.props, ...wrong.props]),
  );
  const rig = catRig(
    path,
    cat(0, 0, 1, ['happy', 'sad', 'shivering', 'startled']),
    [...props],
    animationsOf(puzzles),
  );
  const signs = puzzles.flatMap(({ right, wrong }, index) => [
    [`puzzle_${index + 1}_right`, signPicture(right)],
    [`puzzle_${index + 1}_wrong`, signPicture(wrong)],
  ]);
  return {
    assets: {
      'textures/puzzle.atlas': { ...Object.fromEntries(signs), border },
      '-spines/cat/cat.atlas': rig.pictures,
      '-spines/cat/cat.skeleton': rig.skeleton,
    },
    editor: {
      successPuzzleAnimations: [plays('Content', {})],
      puzzles: puzzles.map(({ question, failForward = false }, index) => {
        const id = index + 1;
        const next = id < puzzles.length ? `Trouble${id + 1}` : 'Content';
        return {
          id,
          question,
          failForward,
          initAnimations: [plays(`Trouble${id}`, { keep: 0.6 })],
          fineItem: {
            choiceAnimations: [
              plays(`Right${id}`, { loop: false }),
              plays(`Glad${id}`, { delay: landing + 0.25 }, AudioPath.CAT_PLAY),
              plays(next, { delay: joy + 0.25 }),
            ],
          },
          failItem: {
            choiceAnimations: [
              plays(`Wrong${id}`, { loop: false }),
              plays(`Worse${id}`, { delay: fright, keep: 0.5 }, AudioPath.CAT_HUNGER),
            ],
            idleAnimations: [plays(`Worse${id}`, { keep: 0.3 })],
          },
          wrongNode: target,
          borderAnimation: {
            anchorNode: ref('puzzle_border'),
            atlas: 'puzzle',
            borderImage: 'border',
          },
          focusAnimation: { focusNode: ref('puzzle_focus'), focusScale: 1.7, duration: 0.4 },
        };
      }),
    },
    nodes: [
      node(
        'puzzle_cat',
        {
          ...relativeToMiddle({ x, y: foot }),
          scale: 0.92,
          active: false,
          components: [['Skeleton'], ['LateSkeleton', { spinePath: path }]],
        },
        node('puzzle_border', { y: 100 }),
        // The view zooms in on this point. It is so low that the buttons of the answers don't cover
        // the cat.
        node('puzzle_focus', { y: 44 }),
      ),
    ],
  };
}
