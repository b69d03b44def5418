import { createRequire } from 'node:module';
import { GlobalFonts } from '@napi-rs/canvas';

const generic = 'sans-serif';
const file = '@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-500-normal.woff';

/**
 * Replaces the machine's fonts, which differ between machines or are missing. So every text has the
 * same width everywhere. Only characters that the font lacks, such as emoji, still come from the
 * machine.
 */
export function provideSystemFont(): void {
  if (GlobalFonts.has(generic)) return;
  GlobalFonts.registerFromPath(createRequire(import.meta.url).resolve(file), generic);
}
