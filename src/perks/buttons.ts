/*
 * Turns abilities of the host platform into entrance buttons. Each button joins two conditions,
 * the player's level and the platform's own answer, and hands a tap on to the platform. The
 * platform is looked up again on every call, so this module keeps no reference to it and no state.
 */
import { type ButtonDefinition, featureButtons } from '../activities/entrances/ports';
import { tunables } from '../config/tunables';
import { ClientButtonType } from '../core/button-types';
import { defineFeature } from '../core/define-feature';
import type { PlatformBase } from '../platform/platform-base';
import { PlatformManager } from '../platform/platform-manager';
import { PlayerManager } from '../player/player-manager';

/**
 * The comparison is strict: with a limit of 10, level 10 is still too low and level 11 passes.
 */
export const isPerkLevelReached = (): boolean =>
  PlayerManager.instance.userData.level > tunables.sideOfferLevel;

export const defineHostButton = (
  isOffered: (platform: PlatformBase) => boolean,
  open: (platform: PlatformBase) => unknown,
): ButtonDefinition => ({
  // The level is tested first, so the platform isn't asked at all while the player's level is too
  // low.
  canShow: () => isPerkLevelReached() && isOffered(PlatformManager.instance.platform),
  onClickHandle: () => open(PlatformManager.instance.platform),
});

/**
 * Entrance buttons for features of the host. The platform adapter knows whether each feature is
 * still available, and what a tap on its button does.
 */
export const hostButtonsFeature = defineFeature({
  screens: {
    install(scope) {
      scope.provide(featureButtons, {
        [ClientButtonType.ADD_DESKTOP]: defineHostButton(
          (platform) => platform.checkCanAddShortcut(),
          (platform) => platform.addDesktop(),
        ),
        [ClientButtonType.ADD_SIGNS]: defineHostButton(
          (platform) => platform.enableAddSigns(),
          (platform) => platform.addToSigns(),
        ),
        [ClientButtonType.DAILY_SHARE]: defineHostButton(
          (platform) => platform.enableDailyShare(),
          (platform) => platform.dailyShare(),
        ),
        [ClientButtonType.SUBSCRIBE]: defineHostButton(
          (platform) => platform.otherEnableSubscribe(),
          (platform) => platform.addToSubscribtion(),
        ),
      });
    },
  },
});
