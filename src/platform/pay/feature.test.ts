/*
 * Checks that a request for paid orders which hangs when one game ends does not keep the next game
 * from asking again.
 */
import { expect, it, vi } from 'vitest';
import { setupFreshRules } from '../../core/setup-rules';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { playerFeature } from '../../player/feature';
import { playerHooks } from '../../player/ports';
import { payFeature } from './feature';
import { PaySDKManager } from './pay-sdk-manager';

it('asks for paid orders in a new game, even if the previous game ended during such a request', async () => {
  setHost(new NodeHost());
  const query = vi.spyOn(PaySDKManager.prototype, 'queryOrder');
  // The first call returns a promise that never settles, like a reply still awaited; later calls
  // resolve at once.
  query.mockReturnValueOnce(new Promise(() => {})).mockResolvedValue();
  for (const games of [1, 2]) {
    setupFreshRules([playerFeature, payFeature]);
    playerHooks.appReturned.emit();
    await vi.waitFor(() => expect(query).toHaveBeenCalledTimes(games));
  }
});
