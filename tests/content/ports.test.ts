import { expect, test, vi } from 'vitest';
import {
  ButtonConfig,
  type ButtonRow,
  centerButtonTypes,
} from '../../src/activities/entrances/button-config';
import {
  activityButtons,
  centerButtons,
  featureButtons,
} from '../../src/activities/entrances/ports';
import { occasions } from '../../src/activities/popups/popup-order';
import { popups } from '../../src/activities/popups/ports';
import { featuresWith } from '../../src/app/features';
import { featuresThenScreens } from '../../src/core/define-feature';
import { Scope } from '../../src/core/port';
import { drawerEntries } from '../../src/ui/drawer/drawer-entries';
import { drawerLinks } from '../../src/ui/drawer/ports';
import { platformFeatures } from '../../tools/platforms/all-features';

// The game silently skips names in its lists that no feature provides, so only these tests notice a
// misspelt one.

// Platform features call their host as soon as they are installed. This one accepts every call.
vi.mock('../../src/platform/hosts/host-call', async (original) => {
  const requireHostGlobal = (): object => new Proxy({}, { get: () => requireHostGlobal });
  return { ...(await original<object>()), requireHostGlobal };
});
// Platform features also listen to the engine's host, which isn't running here.
vi.mock('../../src/platform/hosts/life-cycle', async (original) => ({
  ...(await original<object>()),
  followLifeCycle: () => {},
  createLifeCycle: () => ({}),
}));

/** Returns the keys of a slot that are provided in at least one build. */
function ownedKeys(port: object): Set<string> {
  return new Set(
    Object.values(platformFeatures).flatMap((ofPlatform) => {
      const scope = new Scope();
      try {
        for (const part of featuresThenScreens(featuresWith(ofPlatform))) part.install?.(scope);
        return Object.keys(port);
      } finally {
        scope.dispose();
      }
    }),
  );
}

const rows = Object.values<readonly ButtonRow[]>(ButtonConfig).flat();

test.each<[what: string, port: object, listed: readonly (string | number)[]]>([
  ['pop-up of an occasion', popups, Object.values(occasions).flat()],
  [
    "feature's button",
    featureButtons,
    rows.flatMap((row) => ('clientButtonType' in row ? row.clientButtonType : [])),
  ],
  [
    "activity's button",
    activityButtons,
    rows.flatMap((row) => ('clientActivityType' in row ? row.clientActivityType : [])),
  ],
  ['centre button', centerButtons, centerButtonTypes],
  ['entry of the drawer', drawerLinks, drawerEntries.map(({ name }) => name)],
])(
  "every %s in the game's lists is provided by a feature, and every provided one is in a list",
  (_, port, listed) => {
    expect(ownedKeys(port)).toEqual(new Set(listed.map(String)));
  },
);
