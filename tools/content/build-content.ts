import { makeAssets } from './assets';
import { Faults } from './faults';
import { link } from './link';
import { findSources } from './sources';
import { writeBundles } from './write-bundles';

export async function buildContent(): Promise<{ faults: string[]; summary: string }> {
  const start = performance.now();
  const faults = new Faults();
  const assets = await makeAssets(findSources(faults), faults);
  const { bundles, written } = await writeBundles(link(assets, faults), faults);
  const seconds = ((performance.now() - start) / 1000).toFixed(1);
  const summary = `Content: ${assets.length} assets in ${bundles} bundles, ${written} of them new, in ${seconds} s.`;
  return { faults: faults.lines, summary };
}
