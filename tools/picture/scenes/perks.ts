/*
 * Opens a window that belongs to a platform feature for a picture. `states` pairs the controller
 * of a window with its feature, and the scene starts the game with that feature added to the usual
 * ones before it requires the controller. The club needs more preparation: its data is filled in
 * after the game has begun its day and before the window opens.
 */
import { Invitations } from '../../../src/activities/invite/invitations';
import { InviteViewController } from '../../../src/activities/invite/invite-view-controller';
import { features } from '../../../src/app/features';
import type { Feature } from '../../../src/core/define-feature';
import { Entry } from '../../../src/core/entry';
import { CircleTaskController } from '../../../src/perks/club/circle-task-controller';
import { WxGameClubType } from '../../../src/perks/club/club-data';
import { clubFeature } from '../../../src/perks/club/feature';
import { qqPerksFeature } from '../../../src/perks/qq/feature';
import * as qq from '../../../src/perks/qq/qq-view-controllers';
import { sidebarFeature } from '../../../src/perks/sidebar/feature';
import { SidebarRewardViewController } from '../../../src/perks/sidebar/sidebar-reward-view-controller';
import { dySubscribeFeature } from '../../../src/perks/subscribe/dy-feature';
import { DySubscribeViewController } from '../../../src/perks/subscribe/dy-subscribe-view-controller';
import { subscribeFeature } from '../../../src/perks/subscribe/feature';
import {
  SubscribeIdType,
  subscribeData,
} from '../../../src/perks/subscribe/notices-view-controller';
import { SubscribeViewController } from '../../../src/perks/subscribe/subscribe-view-controller';
import { AuthorizeViewController } from '../../../src/platform/authorize/authorize-view-controller';
import { loginRenewalFeature } from '../../../src/platform/authorize/feature';
import type { AnyViewController } from '../../../src/ui';
import { openGameWithStatusBar, openWindow, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

/**
 * The feature that must be part of the game, and the class that controls the window to open.
 */
type State = readonly [Feature, new () => AnyViewController];

/**
 * Stands apart from `states` because it is also the fallback. A lookup in `states` can give
 * undefined, while this constant is certain to be a State.
 */
const collection: State = [qqPerksFeature, qq.QqCollectionViewController];
const states: Readonly<Record<string, State>> = {
  collection,
  signs: [qqPerksFeature, qq.QqSignsViewController],
  'qq-subscribe': [qqPerksFeature, qq.QqSubscribeViewController],
  share: [qqPerksFeature, qq.QqShareViewController],
  sidebar: [sidebarFeature, SidebarRewardViewController],
  subscribe: [subscribeFeature, SubscribeViewController],
  'dy-subscribe': [dySubscribeFeature, DySubscribeViewController],
  authorize: [loginRenewalFeature, AuthorizeViewController],
  club: [clubFeature, InviteViewController],
};

/** The windows that exist only on some platforms. `--state` is a key of `states`. */
export const scene: Scene = async (context) => {
  // An empty or unknown state shows the collection, so a misspelt key still gives a picture, but
  // of another window.
  const [feature, controller] = states[context.state ?? ''] ?? collection;
  await openGameWithStatusBar(context, [...features, feature]);
  subscribeData().subscribeIds = [SubscribeIdType.powerRemind];
  if (feature === clubFeature) {
    // Prevents a request, because there is no server.
    Invitations.instance.tryRefresh = async () => true;
    // First lets the game begin its new day, because a new day removes finished tasks.
    await playSeconds(context, 1.1);
    // The finished task and the three likes must be in place before the window opens below.
    const club = CircleTaskController.instance;
    club.finishTask('1730001');
    club.gameCircleDatas = [{ dataType: WxGameClubType.Likes, value: 3 }];
  }
  // The club has no controller of its own in `states`. It opens the invitation window with the
  // argument 'club', and the other windows get undefined.
  await openWindow(
    context,
    Entry.require(controller),
    feature === clubFeature ? 'club' : undefined,
  );
  // Waits once here and again after the 0.6 seconds, because something may begin to open in
  // between.
  await waitForWindow(context);
  await playSeconds(context, 0.6);
  await waitForWindow(context);
};

scene.shots = Object.keys(states);
