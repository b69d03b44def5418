import type { Frame } from '../../engine';
import { loadItemSprite } from '../model/item-sprites';

const frames = new Map<string, Frame | null>();

/** Hands over the picture of an item: at once if it was seen before, else as soon as it is here. */
export function withItemFrame(itemId: string, use: (frame: Frame | null) => void): void {
  const frame = frames.get(itemId);
  if (frame !== undefined) {
    use(frame);
    return;
  }
  loadItemSprite(itemId).then(
    (loaded) => {
      frames.set(itemId, loaded);
      use(loaded);
    },
    // What has no picture is still there; the next look tries again.
    () => use(null),
  );
}
