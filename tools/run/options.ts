import { parseArgs } from 'node:util';
import { parseTarget, type Target } from '../platforms/targets';

interface Options {
  readonly target: Target;
  readonly channel?: string;
  /** Start the app that the stand-in's phone has already installed, however old it is. */
  readonly installed?: boolean;
}

/**
 * Reads the options of `npm start` and `npm run build`. If they are wrong, it prints the reason and
 * ends the process.
 */
export function readOptions(): Options {
  try {
    const options = {
      platform: { type: 'string' },
      channel: { type: 'string' },
      installed: { type: 'boolean' },
    } as const;
    const { platform, channel, installed } = parseArgs({ options }).values;
    const target = parseTarget(platform);
    if (channel && target !== 'android')
      throw new Error('"--channel" only works with "--platform android".');
    if (installed && target === 'web')
      throw new Error(
        '"--installed" only works with "--platform" and the name of an app platform.',
      );
    return { target, channel, installed };
  } catch (error) {
    console.error((error as Error).message);
    process.exit(1);
  }
}
