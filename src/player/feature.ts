import { defineFeature, type Feature } from '../core/define-feature';
import { resetServerState } from '../protocol/server-state';
import type { LoginResult } from './login-result';
import { OnGameStartManager } from './on-game-start-manager';
import { PlayerManager } from './player-manager';
import { playerPorts } from './ports';

/** The player's record, with its resources and its saves. */
export const playerFeature = defineFeature({
  managers: [PlayerManager],
  install(scope) {
    scope.defer(resetServerState);
    scope.provide(playerPorts, { requestSave: PlayerManager.sync });
  },
});

/** It begins the day for all managers before it in the list. */
export const dailyResetFeature = defineFeature({ managers: [OnGameStartManager] });

/** Hands on what a login brought. Without it the game is played on this device alone. */
export const loginFeature = (loginResult: () => LoginResult | null): Feature => ({
  install: (scope) => scope.provide(playerPorts, { loginResult }),
});
