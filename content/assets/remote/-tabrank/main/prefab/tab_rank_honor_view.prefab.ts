/*
 * Builds the window that lists the three honors of the league. Each honor holds two cards on top
 * of each other: a locked one that shows at first, and a won one with buttons to wear or take off
 * the honor. The emblem belongs to neither card, so it stays visible in both states.
 */
import {
  button,
  card,
  confetti,
  icon,
  label,
  node,
  pressable,
  sentence,
  sprite,
  window,
} from '../../../../../kit';
import { leagueBadgeFrame } from '../../../../../kit/league';

const size = { width: 622, height: 156 };
/**
 * The text starts right beside the emblem, whose right edge is at -232 + 78 = -154.
 */
const left = { align: 'left', x: -150, anchorX: 0 } as const;
/**
 * Options for buttons that replace each other. They ignore quick second taps, which would undo the
 * first.
 */
const choice = {
  role: 'sky',
  height: 74,
  width: 150,
  x: 218,
  y: 2,
  deliberate: true,
} as const;

/**
 * Notes and names of the won card are just 280 wide, so they end at 130, before the buttons, which
 * begin at 143. The emblem comes last, so it is drawn over both cards.
 */
const honor = ([name, emblem]: readonly [string, string]) =>
  node(
    name,
    size,
    card(
      'open',
      pressable(size),
      label('name', {
        text: `league_honor_${name}`,
        size: 33,
        look: 'soft',
        y: 28,
        width: 380,
        ...left,
      }),
      sentence('note', {
        text: `league_honor_${name}_note`,
        look: 'soft',
        y: -22,
        width: 380,
        ...left,
      }),
      sprite('lock', 'badge/lock', { x: 262, y: 4, scale: 1.2 }),
    ),
    card(
      'won',
      { ...size, tint: 'honey', active: false },
      label('name', { size: 36, y: 28, width: 280, ...left }),
      sentence('note', { text: 'league_honor_lasts', look: 'soft', y: -22, width: 280, ...left }),
      button('wear_btn', { text: 'league_honor_wear', ...choice }),
      button('take_off_btn', { text: 'league_honor_take_off', ...choice }),
    ),
    icon('picture', leagueBadgeFrame(emblem), 156, { x: -232, y: 4 }),
  );

/**
 * Pairs of node name and emblem. The name also forms the text keys, and it can differ from the
 * emblem: province uses the region badge.
 */
const honors = [
  ['peak', 'peak'],
  ['province', 'region'],
  ['city', 'city'],
] as const;

/**
 * Three rows of 156 with two gaps of 14 need 496, so they just fit into the height of 500.
 */
export const tabRankHonorView = window(
  'tab_rank_honor_view',
  { titleKey: 'league_honors', role: 'grape', width: 690, height: 760 },
  node(
    'honors',
    {
      y: 56,
      width: 622,
      height: 500,
      components: [['Layout', { type: 'vertical', spacingY: 14 }]],
    },
    ...honors.map(honor),
  ),
  button('ok_btn', { text: 'league_honor_ok', y: -280 }),
  confetti('confetti', 20, { y: 120 }),
);
