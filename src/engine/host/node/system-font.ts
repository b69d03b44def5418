import { createRequire } from 'node:module';
import { GlobalFonts } from '@napi-rs/canvas';

const generic = 'sans-serif';
const file = '@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-500-normal.woff';

/**
 * Stands in for the machine's fonts, which differ from one to the next, or are missing: every text is
 * as wide everywhere. Only characters that it lacks, such as emoji, still come from the machine.
 */
export function provideSystemFont(): void {
  if (GlobalFonts.has(generic)) return;
  GlobalFonts.registerFromPath(createRequire(import.meta.url).resolve(file), generic);
}
