import { expect, onTestFinished, test, vi } from 'vitest';
import { Entry } from '../../core/entry';
import { type Frame, Node, Sprite } from '../../engine';
import { createTestFrame } from '../../engine/draw/test-colors';
import { showCardBehindRow } from './player-look';

test('a reused row never shows the business card of its previous player, even if cards load late', async () => {
  const arrive = new Map<string, (card: Frame) => void>();
  const loadDecorateSprite = (id: string) =>
    new Promise<Frame>((resolve) => void arrive.set(id, resolve));
  vi.spyOn(Entry, 'require').mockReturnValue({ loadDecorateSprite } as never);
  onTestFinished(() => void vi.restoreAllMocks());
  const [spring, sea] = [createTestFrame(['r']), createTestFrame(['b'])];
  const sprite = new Node('card').addComponent(Sprite);

  showCardBehindRow(sprite, '180301');
  showCardBehindRow(sprite, '180302');
  arrive.get('180302')?.(sea);
  arrive.get('180301')?.(spring);
  await vi.waitFor(() => expect(sprite.frame).toBe(sea));
  showCardBehindRow(sprite, '180301');
  expect(sprite.frame).toBeNull();

  for (const id of ['', '180300', 'from a newer release']) {
    expect([showCardBehindRow(sprite, id), sprite.node.active]).toEqual([false, false]);
  }
});
