import { defineFeature, type Feature } from '../core/define-feature';
import { resetStateFromReplies } from '../protocol/state-from-replies';
import type { LoginResult } from './login-result';
import { OnGameStartManager } from './on-game-start-manager';
import { PlayerManager } from './player-manager';
import { playerPorts } from './ports';

/** The player's record with its resources, and everything that saves it. */
export const playerFeature = defineFeature({
  managers: [PlayerManager],
  install(scope) {
    scope.defer(resetStateFromReplies);
    scope.provide(playerPorts, { requestSave: PlayerManager.sync });
  },
});

/**
 * Resets the daily counters when a new day begins for the player. At launch, this happens after the
 * `onGameStart` of all managers that belong to earlier features in the list.
 */
export const dailyResetFeature = defineFeature({ managers: [OnGameStartManager] });

/**
 * Gives the player's record the result of the login. Without this feature, the game is played on
 * this device only.
 */
export const provideLoginResult = (loginResult: () => LoginResult | null): Feature => ({
  install: (scope) => scope.provide(playerPorts, { loginResult }),
});
