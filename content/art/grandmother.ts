import { npcBody } from './npc';
import { colors } from './palette';
import { disc, icon, line } from './svg';

const lens = (x: number) => `M${x - 16} 66a16 16 0 1 0 32 0a16 16 0 1 0-32 0`;
const spectacles = `${lens(40)}${lens(80)}M56 64q4-4 8 0`;

/**
 * The player's grandmother, drawn on an area of 120 × 180 like the NPCs. She appears only in
 * stories and photos.
 */
export const grandmother = [
  npcBody({ head: 'panda', cloth: 'grape', pattern: 'dots' }).svg,
  // A bun of white hair with a pin through it.
  line('M36 14L86 -4', '#C4660C', 4),
  disc(60, 9, 17, colors.lip),
  disc(59, 7, 15, colors.white),
  icon('panda', 60, 60, 120),
  line(spectacles, '#F5B942', 4),
].join('');
