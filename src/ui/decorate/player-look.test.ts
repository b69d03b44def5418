/*
 * Checks `showCardBehindRow` with a real `DecorateController`, whose atlas arrives only when the
 * test calls `arrive`.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { AssetsManager } from '../../core/assets/assets-manager';
import { Entry } from '../../core/entry';
import { type Atlas, Node, Sprite } from '../../engine';
import { createTestFrame } from '../../engine/draw/test-colors';
import { DecorateController } from './decorate-controller';
import { showCardBehindRow } from './player-look';

test('a reused row never shows the business card of its previous player, even if cards load late', async () => {
  const cards = new Map(['180301', '180302'].map((id) => [id, createTestFrame(['r'])]));
  let arrive = (_: Atlas) => {};
  const atlas = new Promise<Atlas>((resolve) => {
    arrive = resolve;
  });
  const controller = new DecorateController();
  // Both lookups return the same controller, because `loadAtlas` compares itself with the result
  // of `getController` to see whether it is still wanted.
  vi.spyOn(Entry, 'require').mockReturnValue(controller);
  vi.spyOn(Entry, 'getController').mockReturnValue(controller);
  vi.spyOn(AssetsManager, 'instance', 'get').mockReturnValue({
    loadAtlasAsync: () => atlas,
  } as unknown as AssetsManager);
  onTestFinished(() => void vi.restoreAllMocks());
  const sprite = new Node('card').addComponent(Sprite);
  const shownFor = (id: string) => showCardBehindRow(sprite, id) && sprite.frame;

  // Both calls wait for the same atlas, so the sprite has no picture yet.
  expect([shownFor('180301'), shownFor('180302')]).toEqual([null, null]);
  arrive({ frame: (id: string) => cards.get(id) } as unknown as Atlas);
  // The request for 180301 also continues now, but `wanted` already holds 180302, so it changes
  // nothing.
  await vi.waitFor(() => expect(sprite.frame).toBe(cards.get('180302')));
  // The atlas is loaded by now, so the picture changes within the call itself.
  expect(shownFor('180301')).toBe(cards.get('180301'));
  for (const id of ['', '180300', 'from a newer release']) {
    expect([shownFor(id), sprite.node.active]).toEqual([false, false]);
  }
});
