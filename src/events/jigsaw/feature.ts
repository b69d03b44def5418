/*
 * Plugs the jigsaw event into the shared ports of the game and holds hardly any logic itself. The
 * outer `install` supplies what the pass needs to know, while the one under `screens` registers
 * entrances, pop-ups, guides and handlers that need windows. Nearly all entries are functions that
 * look up the controller or window when they are called, so each answer reflects the event's state
 * at that moment. Links and opened boxes come in through ports too, and are handed on to the gift
 * window and the reward display.
 */
import { linkOpened } from '../../activities/deep-links/ports';
import { activityButtons, featureButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ClientActivityType, ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { startHooks } from '../../core/ports';
import { passOf } from '../../passcard/model/pass-card-controller';
import { passes } from '../../passcard/model/ports';
import { passWindowOf } from '../../passcard/window/pass-card-view-controller';
import { passWindowOptions } from '../../passcard/window/ports';
import { pbMsg } from '../../protocol/messages';
import { strip } from '../../tasks/ports';
import { RedDotManager, RedDotType, redDots } from '../../ui/red-dot-manager';
import { rewardPictures } from '../../ui/reward/reward-define';
import { packButton } from '../common/event-pack-view-controller';
import { listen } from '../common/listen';
import { firstShowTask } from '../common/popup-tasks';
import { eventHooks } from '../common/ports';
import { jigsawButton, jigsawPassButton } from './jigsaw-buttons';
import { boxOpened, JigsawController } from './jigsaw-controller';
import { installGuides } from './jigsaw-guides';
import {
  ActivityPackageViewController,
  GiveJigsawViewController,
  JigsawRecordViewController,
  JigsawRuleViewController,
  JigsawViewController,
  showPieceAsReward,
} from './jigsaw-windows';

const BUNDLES = ['remote/-jigsaw/mainview', 'remote/-jigsaw/jigsawnum', 'remote/-passCard/window'];

/**
 * Both lookups are functions, so that loading this module neither reads the controller instance
 * nor requires the window.
 */
const jigsaw = () => JigsawController.instance;
const gifts = () => Entry.require(GiveJigsawViewController);

/**
 * The jigsaw event: boxes on the board contain the pieces of a picture, and friends can give each
 * other spare pieces.
 */
export const jigsawFeature = defineFeature({
  controllers: [JigsawController],
  install(scope) {
    scope.provide(passes, {
      jigsaw: { levelOK: () => jigsaw().levelCanPlay, hasNews: () => false },
    });
  },
  screens: {
    controllers: [
      JigsawViewController,
      GiveJigsawViewController,
      JigsawRecordViewController,
      JigsawRuleViewController,
      ActivityPackageViewController,
    ],
    views: {
      // The dynamic imports put off loading a view's code until its function is called.
      JigsawView: () => import('./views/jigsaw-view'),
      GiveJigsawView: () => import('./views/give-jigsaw-view'),
      JigsawRecordView: () => import('./views/jigsaw-record-view'),
    },
    install(scope) {
      installEntrances(scope);
      installPopups(scope);
      installGuides(scope);
      // Validity is checked when the hook runs, not at installation. Without a valid event the
      // list is empty, so this feature asks for no bundles.
      scope.add(startHooks.preloadBundles, () => (jigsaw().isActivityValid() ? BUNDLES : []));
      scope.provide(rewardPictures, {
        [pbMsg.EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE]: ({ itemId }) =>
          Entry.require(JigsawViewController).getNumJigsawImageByPoint(Number(itemId) || 0),
      });
      scope.add(eventHooks.opened, (event, whileOpen) => {
        // The hook passes in the event that has opened, which may be a different one. Without this
        // check, another event would set up the jigsaw's listener and release its atlases.
        if (event !== jigsaw()) return;
        const { atlases } = Entry.require(JigsawViewController);
        listen(whileOpen, EventName.UPDATE_JIGSAW, () =>
          RedDotManager.sendRedDotRefresh([RedDotType.Jigsaw]),
        );
        // The release is tied to the same scope as the listener above, so the atlases are kept
        // while the event is open.
        whileOpen.defer(() => atlases.release());
      });
    },
  },
});

function installEntrances(scope: Scope): void {
  scope.add(strip.entrances, {
    name: 'jigsaw',
    event: pbMsg.EnActivityType.ACTIVITY_TYPE_JIGSAW,
    prefab: 'remote/-jigsaw/entrance/prefab/jigsaw_entrance',
    isValid: () => jigsaw().isActivityValid(),
    load: async () => (await import('./views/jigsaw-strip-card')).JigsawEntrance,
  });
  scope.provide(activityButtons, {
    [ClientActivityType.JIGSAW]: jigsawButton,
    [ClientActivityType.JIGSAW_PASS]: jigsawPassButton,
  });
  scope.provide(featureButtons, {
    [ClientButtonType.ACTIVITY_PACKAGE]: packButton(ActivityPackageViewController),
  });
  scope.provide(redDots, {
    // `hasUnUse` is asked only if the event is valid.
    [RedDotType.Jigsaw]: () => jigsaw().isActivityValid() && jigsaw().hasUnUse(),
  });
  scope.provide(passWindowOptions, {
    jigsaw: { openRules: () => Entry.require(JigsawRuleViewController).showView() },
  });
}

function installPopups(scope: Scope): void {
  scope.provide(popups, {
    // A player who has already opened the picture needs no pop-up with the rules.
    JigsawRuleViewTask: firstShowTask(
      JigsawRuleViewController,
      () => Entry.require(JigsawViewController).isFirstShow,
    ),
    // `window` isn't set here. Otherwise the request would be dropped when the player opens the
    // same window to give a piece away.
    JigsawGiftTask: {
      urgency: 'owed',
      opensForBeginners: true,
      predicate: () => gifts().hasWaitingGifts,
      preload: () => gifts().preloadGiftWindow(),
      execute(onSeen) {
        // The request is reported as seen before the gifts are shown, so the report doesn't depend
        // on how showing them turns out.
        onSeen();
        return gifts().showWaitingGifts();
      },
    },
  });
  scope.add(linkOpened, ({ query }, source) => {
    // Every link that the port delivers is passed on unfiltered, and the handler doesn't wait for
    // the result.
    void gifts().getGiveJigsaw(query, source);
  });
  scope.add(boxOpened, (pieceNumber, hasPassRisen) => {
    // The first point already completes a level of the pass. Its reward can wait, because the
    // player has a piece to place.
    const isFirst = passOf('jigsaw').passCardValue === 1;
    // This is settled before the piece is shown, so later changes to the pass don't affect it. If
    // the pass has risen and its value is 1, the result is false and only the piece appears. With
    // a value of 2, the callback opens the pass window.
    const celebrates = hasPassRisen && !isFirst;
    showPieceAsReward(pieceNumber, () => celebrates && passWindowOf('jigsaw').showView(true));
  });
}
