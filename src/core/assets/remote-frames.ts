import { Frame, fetchRemote, host, replyStatus } from '../../engine';
import { PromiseError } from '../promise-error';

interface Held {
  readonly frame: Promise<Frame>;
  users: number;
}

/**
 * Pictures from plain web addresses, such as players' portraits. All users of an address share one
 * picture.
 */
class RemoteFrames {
  private readonly held = new Map<string, Held>();

  /** Loads the picture at an address. Call `release` once for each load. */
  async load(url: string): Promise<Frame> {
    const held = this.held.get(url) ?? { frame: fetchFrame(url), users: 0 };
    held.users++;
    this.held.set(url, held);
    try {
      return await held.frame;
    } catch (error) {
      if (this.held.get(url) === held) this.held.delete(url);
      throw PromiseError.from(error);
    }
  }

  /**
   * Call this when a loaded picture is no longer needed. After its last use, the picture is
   * destroyed. `url` is also the name of the loaded frame.
   */
  release(url: string): void {
    const held = this.held.get(url);
    if (!held || --held.users > 0) return;
    this.held.delete(url);
    held.frame.then(
      (frame) => frame.destroy(),
      () => {},
    );
  }
}

export const remoteFrames = new RemoteFrames();

async function fetchFrame(url: string): Promise<Frame> {
  const failed = 'Load remote spriteFrame failed:';
  if (!url.startsWith('http')) throw new PromiseError(`${failed} Image url is invalid!`);
  const loading = fetchRemote(url, (bytes) => host().decodeImage(bytes));
  const image = await loading.catch((cause) => {
    const isDamaged = replyStatus(cause) === 200;
    const reason = isDamaged ? `ImageAsset is not valid!! Url: ${url}` : cause;
    throw new PromiseError(`${failed} ${reason}`, { cause });
  });
  return Frame.fromImage(url, image, { scale: 1 });
}
