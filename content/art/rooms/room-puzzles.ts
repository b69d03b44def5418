/*
 * Defines the cat's troubles in three rooms and builds their puzzles as soon as the module loads.
 * The order matters: a puzzle's position becomes its id, which must match the tables, and props
 * won earlier stay visible in later puzzles.
 */
import { bathroom } from './bathroom';
import { ferry } from './ferry';
import { lifebuoy } from './ferry-furniture';
import { kitchen } from './kitchen';
import {
  besideCat,
  bowl,
  drips,
  heldUmbrella,
  hungTowel,
  inBowl,
  mud,
  onHead,
  paint,
  rain,
  snow,
  suds,
  thoughtBubble,
  towel,
  umbrella,
  wornBuoy,
  wornScarf,
} from './puzzle-props';
import { catPuzzles } from './puzzles';

/**
 * The bowl goes with the first trouble, but the fish stays while the cat shivers, because no
 * puzzle lists it as trouble.
 */
export const kitchenPuzzles = catPuzzles(kitchen, 118, 1100, [
  {
    question: 'puzzle_hungry',
    mood: 'sad',
    trouble: [bowl, thoughtBubble('fish')],
    right: { sign: 'fish', props: [inBowl('fish')] },
    wrong: { sign: 'cactus', props: [inBowl('cactus')] },
  },
  {
    question: 'puzzle_cold',
    failForward: true,
    mood: 'shivering',
    trouble: [snow],
    right: { sign: 'scarf', props: [wornScarf] },
    wrong: { sign: 'soft-ice-cream', props: [onHead('soft-ice-cream', 84, 12)] },
  },
]);

/**
 * Both puzzles must share the same `suds` objects, because kept props are compared by identity. As
 * the second trouble, they vanish with the right answer, and only the towel remains.
 */
export const bathroomPuzzles = catPuzzles(bathroom, 410, 1250, [
  {
    question: 'puzzle_muddy',
    failForward: true,
    mood: 'sad',
    trouble: mud,
    right: { sign: 'soap', props: suds },
    wrong: { sign: 'artist-palette', props: [...paint, besideCat('artist-palette', 70)] },
  },
  {
    question: 'puzzle_wet',
    mood: 'shivering',
    trouble: [...suds, drips],
    right: { sign: hungTowel, props: towel },
    wrong: { sign: 'ice', props: [onHead('ice', 76, -8)] },
  },
]);

/**
 * Nothing won here is a later trouble, so the cat ends with both umbrella and buoy.
 */
export const ferryPuzzles = catPuzzles(ferry, 300, 1320, [
  {
    question: 'puzzle_rain',
    mood: 'sad',
    trouble: [rain],
    right: { sign: umbrella, props: [heldUmbrella] },
    wrong: { sign: 'basket', props: [onHead('basket', 84, -8)] },
  },
  {
    question: 'puzzle_afraid',
    failForward: true,
    mood: 'shivering',
    trouble: [thoughtBubble('water-wave')],
    right: { sign: lifebuoy, props: [wornBuoy] },
    wrong: { sign: 'anchor', props: [besideCat('anchor', 104, -12)] },
  },
]);
