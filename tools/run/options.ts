import { parseArgs } from 'node:util';
import { readTarget, type Target } from '../platforms/targets';

interface Options {
  readonly target: Target;
  readonly channel?: string;
  /** Play the app that the stand-in's phone has, however old it is. */
  readonly installed?: boolean;
}

/** Of `npm start` and `npm run build`. What is wrong with them ends the process. */
export function readOptions(): Options {
  try {
    const options = {
      platform: { type: 'string' },
      channel: { type: 'string' },
      installed: { type: 'boolean' },
    } as const;
    const { platform, channel, installed } = parseArgs({ options }).values;
    const target = readTarget(platform);
    if (channel && target !== 'android') throw new Error('Only the Android build has channels.');
    if (installed && target === 'web') throw new Error('The web has no installed app.');
    return { target, channel, installed };
  } catch (error) {
    console.error((error as Error).message);
    process.exit(1);
  }
}
