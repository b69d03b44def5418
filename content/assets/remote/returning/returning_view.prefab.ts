/*
 * Builds the window for returning players: a greeting banner on top, seven day cards below it and
 * one line of text at the bottom. The cards come from one function that derives size and position
 * from a zero-based index. At the bottom, a tappable tip and an initially inactive label share one
 * position, so only one of them should be active at a time.
 */
import {
  card,
  greetingBanner,
  icon,
  label,
  node,
  plate,
  pressable,
  window,
  withRewardPrefab,
} from '../../../kit';

/**
 * Three columns and two gaps make 3 × 198 + 2 × 14 = 622. The banner and the tip repeat that 622
 * as a literal, so change them together.
 */
const [WIDTH, HEIGHT, GAP] = [198, 184, 14];
const DAYS = 7;

/** The gift for one day. There are two rows of three days, and a wide one for the last day. */
function day(index: number) {
  const isLast = index === DAYS - 1;
  const size = { width: isLast ? 3 * WIDTH + 2 * GAP : WIDTH, height: HEIGHT };
  const x = isLast ? 0 : ((index % 3) - 1) * (WIDTH + GAP);
  // Indexes 0 to 2 give 104, 3 to 5 give -94, and the last card gives -292.
  const y = 104 - Math.floor(index / 3) * (HEIGHT + GAP);
  return node(
    `sigin_item${index}`,
    pressable({ ...size, x, y }),
    card(
      'face',
      { ...size, tint: isLast ? 'honey' : 'white' },
      card('today', { ...size, tint: 'mint', active: false }),
      label('day', { text: `returning_day_${index + 1}`, y: 62 }),
      ...(isLast
        ? [-1, 1].map((side) =>
            icon('bow', 'party-popper', 84, { x: side * 250, y: -12, flipX: side > 0 }),
          )
        : []),
      node('gifts', { y: -16, components: [['Layout', { spacingX: 14, resize: true }]] }),
      plate(
        'done',
        'card/veil',
        { ...size, active: false },
        icon('stamp', 'badge/tick', 68, { y: -12 }),
      ),
    ),
  );
}

export const returningView = withRewardPrefab(
  window(
    'returning_view',
    { title: 'returning_title', width: 690, height: 990, view: { destroyWhenClose: true } },
    greetingBanner({
      role: 'rose',
      npcs: ['npc4', 'npc3'],
      prop: 'bouquet',
      text: 'returning_host',
      width: 622,
      y: 330,
    }),
    ...Array.from({ length: DAYS }, (_, index) => day(index)),
    node(
      'tip_label',
      pressable({ width: 622, height: 84, y: -428 }),
      label('text', { text: 'returning_tip', size: 31 }),
    ),
    label('later_label', {
      key: 'returning_tomorrow',
      size: 31,
      look: 'soft',
      y: -428,
      active: false,
    }),
  ),
);
