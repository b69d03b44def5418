/*
 * Drives the queue with three plain owner objects and logs each show and drop in one list, so the
 * final comparison checks order as well as outcome.
 */
import { expect, test } from 'vitest';
import { setupFreshRules } from '../../core/setup-rules';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { EventBannerQueue } from './event-banner-queue';

test('shows one banner at a time, and replaces an older banner of the same event', () => {
  setHost(new NodeHost());
  setupFreshRules([{ controllers: [EventBannerQueue] }]).startServices();
  const queue = EventBannerQueue.instance;
  const told: string[] = [];
  const [workshop, firefly, balloon] = [true, true, false].map((canStayOpen) => ({ canStayOpen }));
  const add = (owner = workshop!, name: string) =>
    queue.showInTurn({
      owner,
      show: () => told.push(name),
      drop: () => told.push(`no ${name}`),
    });
  add(workshop, 'order 1');
  add(firefly, 'swarm');
  add(workshop, 'order 2');
  add(balloon, 'binge');
  // Drops the waiting "swarm" and joins the line behind "binge".
  add(firefly, 'swarm 2');
  queue.endTurn(workshop!);
  // Ignored, because the first call dropped "binge" and already passed the turn to `firefly`.
  queue.endTurn(workshop!);
  queue.endTurn(firefly!);
  expect(told).toEqual(['order 1', 'order 2', 'no swarm', 'no binge', 'swarm 2']);
});
