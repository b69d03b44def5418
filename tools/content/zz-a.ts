/*
 * Packs the item pictures into atlas pages, prints frame count, page lengths and elapsed
 * milliseconds, then saves each page as an opaque PNG.
 */
import { writeFileSync } from 'node:fs';
import sharp from 'sharp';
import { items } from '/work/main/content/assets/remote/-merge/init/icon_merge_items.atlas';
import { packAtlas } from '/work/main/tools/content/pictures/pack-atlas';

const t = Date.now();
const { data, pages } = await packAtlas(items);
console.log(
  Object.keys(data.frames).length,
  pages.map((p) => p.length),
  Date.now() - t,
);
// Pages are scaled to 1000 pixels wide, so positions in `data` needn't match these pictures.
for (const [i, p] of pages.entries())
  await sharp(Buffer.from(p))
    .flatten({ background: '#FBEBD3' })
    .resize(1000)
    .png()
    .toFile(`/tmp/page${i}.png`);
process.exit(0);
