import { parseArgs } from 'node:util';
import { readTarget, type Target } from '../platforms/targets';

/** Of `npm start` and `npm run build`. What is wrong with them ends the process. */
export function readOptions(): { readonly target: Target; readonly channel?: string } {
  try {
    const options = { platform: { type: 'string' }, channel: { type: 'string' } } as const;
    const { platform, channel } = parseArgs({ options, allowPositionals: true }).values;
    const target = readTarget(platform);
    if (channel && target !== 'android') throw new Error('Only the Android build has channels.');
    return { target, channel };
  } catch (error) {
    console.error((error as Error).message);
    process.exit(1);
  }
}
