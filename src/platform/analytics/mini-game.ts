import { defineFeature } from '../../core/define-feature';
import { Logger } from '../../core/logger';
import { clock } from '../../engine';
import { taPort } from './analytics-ta-sdk-agent';

/** The methods of the analytics service's mini-game SDK that the game uses. */
export interface ThinkingData {
  init(): void;
  login(uid: string): void;
  setSuperProperties(properties: object): void;
  userSetOnce(properties: object): void;
  track(name: string, properties: object, milliseconds: number): void;
}

const autoTrack = { appLaunch: true, appShow: true, appHide: true };

/**
 * Creates the SDK of an analytics service. The package's start script loads each SDK as a global
 * class. If the class is missing, the game runs without it.
 */
export function createAnalyticsSdk<Sdk>(name: string, options: object): Sdk | null {
  const type: (new (options: object) => Sdk) | undefined = Reflect.get(globalThis, name);
  if (type) return new type({ ...options, autoTrack });
  Logger.warn(`${name} is not part of this package: nothing is reported to it.`);
  return null;
}

export const miniGameAnalyticsFeature = defineFeature({
  install(scope) {
    scope.provide(taPort, {
      connect({ appId, serverUrl, gameChannel }) {
        const sdk = createAnalyticsSdk<ThinkingData>('ThinkingData', { appId, serverUrl });
        if (!sdk) return null;
        sdk.setSuperProperties({ channel: gameChannel });
        return {
          start: () => sdk.init(),
          login: (uid) => sdk.login(uid),
          setSuperProperty: (key, value) => sdk.setSuperProperties({ [key]: value }),
          userSetOnce: (key, value) => sdk.userSetOnce({ [key]: value }),
          track: ({ name, parameters }) => sdk.track(name, parameters, clock.wallTime()),
        };
      },
    });
  },
});
