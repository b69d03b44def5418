import { Entry } from '../../../src/core/entry';
import { askToPayOutsideGame } from '../../../src/platform/hosts/mini-game/ios-purchase-feature';
import { WxShareViewController } from '../../../src/platform/hosts/wechat/wx-share-view-controller';
import { installStandIn } from '../../../stand-ins';
import { usePlatform } from '../../platforms/use-build';
import { openGameWithStatusBar, openMainScreen, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

const states: Readonly<Record<string, () => unknown>> = {
  // 600 fen are 6 yuan, and the 32,800 fen below are 328 yuan.
  service: () => askToPayOutsideGame({ fen: 600, way: 'service' }),
  link: () => askToPayOutsideGame({ fen: 32_800, way: 'link' }),
  account: () => Entry.require(WxShareViewController).showView(true),
  group: () => Entry.require(WxShareViewController).showView(false),
};

/** The windows that exist only in mini-games. `--state` is a key of `states`. */
export const scene: Scene = async (context) => {
  installStandIn('wechat', { server: '' });
  await openGameWithStatusBar(context, usePlatform('wechat'));
  await openMainScreen(context);
  // Without a state this is service. An unknown state opens nothing.
  void states[context.state || 'service']?.();
  await waitForWindow(context);
  await playSeconds(context, 1);
};

scene.shots = Object.keys(states);
