/*
 * Checks what features and screens declare against the classes in the source folder. While
 * loading, it maps registered names to files, opens a stage on a picture host and imports those
 * files, because the tests look classes up by name. The tests then compare services with
 * registered classes, controllers with views, and the components inside each prefab with the files
 * that its view imports.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { parseSync } from 'vite';
import { expect, test, vi } from 'vitest';
import { windowsFollowedByPopups } from '../../src/activities/popups/view-auto-popup-flow';
import { featuresThenScreens, loadViewModules } from '../../src/core/define-feature';
import { Entry } from '../../src/core/entry';
import { Service } from '../../src/core/service';
import {
  Component,
  type Node,
  Prefab,
  registeredClass,
  registeredName,
  setHost,
  stage,
} from '../../src/engine';
import { EventView } from '../../src/events/common/event-view';
import { EventViewController } from '../../src/events/common/event-view-controller';
import { BaseView, BaseViewController } from '../../src/ui';
import { projectFolder } from '../../tools/content/paths';
import { assetPaths, loadAsset, PictureHost } from '../../tools/picture/content';
import { featuresOfAllBuilds as features } from '../../tools/platforms/all-features';

const source = join(projectFolder, 'src');
/**
 * `importedBy` also uses this list to tell the project's own files from packages.
 */
const files = readdirSync(source, { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.ts') && !/\.(test|d)\.ts$/.test(file))
  .map((file) => join(source, file));

/** The source file of each class that a decorator registers, by its registered name. */
const fileOf = new Map(
  files.flatMap((file) =>
    [...readFileSync(file, 'utf8').matchAll(/^@registered\('(\w+)'\)/gm)].map(
      ([, name = '']) => [name, file] as const,
    ),
  ),
);

const host = new PictureHost({ width: 750, height: 1334 });
setHost(host);
await stage.open();
await host.loadBundlesFontsAndTexts();
await loadViewModules(features);
// Runs the decorators of classes that no feature lists, too. Otherwise `registeredClass` wouldn't
// know a forgotten service, and the first test would miss it.
for (const file of new Set(fileOf.values())) await import(file);

// Some constructors look up services, but no game is running here.
vi.spyOn(Entry, 'require').mockReturnValue(null as never);

const parts = featuresThenScreens(features);
const services = parts.flatMap(
  ({ framework = [], forLogin = [], managers = [], controllers = [] }) => [
    ...framework,
    ...forLogin,
    ...managers,
    ...controllers,
  ],
);
const views = parts.flatMap(({ views = {} }) => Object.keys(views));

test('every manager and controller is started by exactly one feature', () => {
  // A class without a registered name gets a text that `registeredClass` can't find, so the second
  // check reports it.
  const started = services.map((type) => registeredName(type) ?? `${type.name} without a name`);
  const written = [...fileOf.keys()].filter(
    (name) => registeredClass(name)?.prototype instanceof Service,
  );
  expect(written.filter((name) => !started.includes(name))).toEqual([]);
  // Repeats are reported from their second place on: in A, B, A the last A has index 2 but is
  // first found at 0.
  expect(
    started.filter((name, index) => !registeredClass(name) || started.indexOf(name) < index),
  ).toEqual([]);
});

test('every view controller has a view, and every view has a class and a prefab', () => {
  // No constructor runs here, so `viewName` must come from the prototype, as a getter does.
  const controlled = services
    .filter((type) => type.prototype instanceof BaseViewController)
    .map((type) => (Object.create(type.prototype) as BaseViewController).viewName);
  // Several controllers may share a view, hence the set. `views` keeps its duplicates, so a view
  // that is listed twice fails.
  expect(views.toSorted()).toEqual([...new Set(controlled)].toSorted());
  expect(views).toEqual(expect.arrayContaining([...windowsFollowedByPopups]));
  expect(views.flatMap(prefabsOf).filter((path) => !assetPaths('prefab').includes(path))).toEqual(
    [],
  );
});

test('all components of a prefab are loaded before its view is', async () => {
  const atStart = importedBy(join(source, 'app/main.ts'));
  const missing = new Set<string>();
  for (const [view, path] of views.flatMap((name) =>
    prefabsOf(name).map((one) => [name, one] as const),
  )) {
    // The copy of `atStart` keeps the imports of one view from counting for the next.
    const loaded = importedBy(fileOf.get(view), new Set(atStart));
    const root = (await loadAsset('prefab', path)).instantiate();
    for (const name of componentsIn(root)) {
      if (!loaded.has(fileOf.get(name) ?? ''))
        missing.add(`${view}: list ${name} under components`);
    }
    root.destroy();
  }
  expect([...missing]).toEqual([]);
});

/** Returns the prefabs of a view. `EventView` has one for each of its controllers. */
function prefabsOf(name: string): string[] {
  // Doesn't call the constructor, because a view may read data of the running game there.
  const view: unknown = Object.create(registeredClass(name)?.prototype ?? null);
  if (!(view instanceof BaseView)) return [`${name} is no view`];
  if (!(view instanceof EventView)) return [view.viewPrefabPath];
  // Unlike views, these controllers are constructed to read `prefab`, with `Entry.require` stubbed
  // above.
  return services
    .filter((type) => type.prototype instanceof EventViewController)
    .map((type) => new type() as EventViewController)
    .filter(({ viewName }) => viewName === name)
    .map(({ prefab }) => prefab);
}

/** Lists the names of all components in this tree, and in the prefabs that they refer to. */
function* componentsIn(root: Node): Generator<string> {
  for (const component of root.getComponentsInChildren(Component)) {
    yield registeredName(component) ?? '';
    // Looks through the component's own fields and one level into arrays. Visited prefabs aren't
    // remembered, so they must not refer to each other in a circle.
    for (const value of Object.values(component).flat()) {
      if (value instanceof Prefab) yield* componentsIn(value.instantiate());
    }
  }
}

/** Adds the file and everything that it imports to `found`. */
function importedBy(file: string | undefined, found = new Set<string>()): Set<string> {
  // Stopping at known files also ends circular imports.
  if (!file || found.has(file)) return found;
  found.add(file);
  const { staticImports, staticExports } = parseSync(file, readFileSync(file, 'utf8')).module;
  // Type imports load nothing at run time, so they don't count. An import without names does,
  // because it runs the file. Dynamic imports aren't followed.
  const requests = [
    ...staticImports.filter(
      ({ entries }) => !entries.length || entries.some(({ isType }) => !isType),
    ),
    ...staticExports.flatMap(({ entries }) => entries.filter(({ isType }) => !isType)),
  ];
  for (const { moduleRequest } of requests) {
    // An export without a source gets '#', which matches no file. A package name matches none
    // either, and the call with undefined returns at once.
    const path = join(dirname(file), moduleRequest?.value ?? '#');
    importedBy(
      [`${path}.ts`, `${path}/index.ts`].find((one) => files.includes(one)),
      found,
    );
  }
  return found;
}
