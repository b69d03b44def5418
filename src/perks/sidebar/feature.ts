import { featureButtons } from '../../activities/entrances/ports';
import { linkMoment } from '../../activities/links/link-moment';
import { linkOpened } from '../../activities/links/ports';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { hostRewards } from '../../platform/host-rewards';
import type { LaunchOptions } from '../../platform/launch-options';
import { VipRewardViewController } from '../../store/cards/vip-reward-view-controller';
import { PlusPowerViewController } from '../../store/energy/plus-power-view-controller';
import { hostButton } from '../buttons';
import { SidebarRewardViewController } from './sidebar-reward-view-controller';

const sidebar = () => Entry.require(SidebarRewardViewController);

const feedScenes = ['023040', '103040'];

/** What each of the game's cards in the host's feed leads to. */
const feedCards = new Map([
  ['154', () => Entry.require(PlusPowerViewController).showView(undefined)],
  ['155', () => Entry.require(VipRewardViewController).showView(undefined)],
]);

function follow({ scene, query }: LaunchOptions): void {
  if (!scene) return;
  const open = feedScenes.includes(scene) && feedCards.get(query.card_id ?? '');
  if (open) void linkMoment().then(open);
  if (query.launch_from && query.location) sidebar().cameFrom(query.launch_from, query.location);
}

/** The ways by which ByteDance's apps lead into the game: their sidebar, and cards in their feed. */
export const sidebarFeature = defineFeature({
  screens: {
    controllers: [SidebarRewardViewController],
    views: { SidebarRewardView: () => import('./sidebar-reward-view') },
    install(scope) {
      scope.add(linkOpened, follow);
      scope.provide(hostRewards, { hasSidebar: () => sidebar().sidebarIsExist() });
      scope.provide(featureButtons, {
        [ClientButtonType.SIDEBAR]: hostButton(
          (platform) => platform.enableSidebar(),
          () => sidebar().showView(),
        ),
      });
    },
  },
});
