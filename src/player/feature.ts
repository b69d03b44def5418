import { defineFeature, type Feature } from '../core/define-feature';
import { resetServerState } from '../protocol/server-state';
import type { LoginResult } from './login-result';
import { OnGameStartManager } from './on-game-start-manager';
import { PlayerManager } from './player-manager';
import { playerPorts } from './ports';

/** The player's record with its resources, and everything that saves it. */
export const playerFeature = defineFeature({
  managers: [PlayerManager],
  install(scope) {
    scope.defer(resetServerState);
    scope.provide(playerPorts, { requestSave: PlayerManager.sync });
  },
});

/**
 * Begins the player's new days. At launch, the managers of all features before it in the list have
 * started by then.
 */
export const dailyResetFeature = defineFeature({ managers: [OnGameStartManager] });

/**
 * Passes on the result of a login. Without this feature, the game is played on this device only.
 */
export const loginFeature = (loginResult: () => LoginResult | null): Feature => ({
  install: (scope) => scope.provide(playerPorts, { loginResult }),
});
