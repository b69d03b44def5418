import '../content/component-classes';
import { basename } from 'node:path';
import { fitScreen } from '../../src/core/start-up';
import { faults, Node, random, setHost, stage } from '../../src/engine/index';
import { featuresOfAllBuilds } from '../platforms/all-features';
import { assetPaths, loadAsset, type NativeCache, PictureHost } from './content';
import { inspectScreen, windowNamesOf } from './inspect';
import { PictureScreen } from './picture-screen';
import type { Scene } from './scene';
import type { Catalog, Inspection, ShotJob } from './shot';
import { describeMisplacedNodes, placesAtRest } from './strayed';

// Entry of the bundle that draws pictures. The bundle is evaluated again for each request, so that
// each request gets a new game.

const scenes = new Map(
  Object.entries(import.meta.glob<Scene>('./scenes/*.ts', { import: 'scene' })).map(
    ([file, load]) => [basename(file, '.ts'), load],
  ),
);

async function openScreen(cache: NativeCache, size = {}): Promise<PictureScreen> {
  const host = new PictureHost({ ...size, background: '#fff3dc' }, cache);
  host.isWatched = false;
  setHost(host);
  await stage.open();
  await host.loadBundlesFontsAndTexts();
  return new PictureScreen(host);
}

export async function drawShot(job: ShotJob, cache: NativeCache): Promise<Inspection> {
  const { name, state, width, height, safeArea, turnedFrom, wait, file } = job;
  const errors: string[] = [];
  const { report } = faults;
  faults.report = (error, place) => {
    errors.push(`error: ${place}: ${error}`);
    report(error, place);
  };
  useFixedRandomNumbers();
  const screen = await openScreen(cache, { ...(turnedFrom ?? { width, height }), safeArea });
  const root = new Node('picture');
  root.parent = stage.root;
  root.setSize(stage.size.width, stage.size.height);
  root.setPosition(stage.size.width / 2, stage.size.height / 2);

  const scene = await scenes.get(name)?.();
  if (scene) await scene({ root, screen, state, load: loadAsset });
  else if (state) throw new Error(`"${name}" is no scene, and only scenes have states.`);
  else root.addChild((await loadAsset('prefab', name)).instantiate());
  if (turnedFrom) await turnScreen(screen, job);
  await screen.play(wait);
  // Compares places only if the scene has replaced `root` by the game's own screens, because nodes
  // that a scene adds to `root` don't follow the size of the screen.
  const places = turnedFrom && !root.isValid ? await placesAtRest(screen) : undefined;
  await screen.savePicture(file);
  const seen = inspectScreen(featuresOfAllBuilds);
  const flickers = [...screen.flicker.faults].map((fault) => `flicker: ${fault}`);
  const astray = describeMisplacedNodes(job.usual, places);
  return { ...seen, places, faults: [...errors, ...flickers, ...astray, ...seen.faults] };
}

/**
 * Gives the screen its final size, as when a phone is turned, or its browser hides the address bar.
 */
async function turnScreen(screen: PictureScreen, { width, height }: ShotJob): Promise<void> {
  stage.on('resize', fitScreen);
  screen.host.resize(width, height);
  await screen.play(1);
}

/** Makes a shot look the same each time it is drawn. */
function useFixedRandomNumbers(): void {
  let seed = 20_270_115;
  random.next = () => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed / 2_147_483_647;
  };
}

export async function listCatalog(cache: NativeCache): Promise<Catalog> {
  await openScreen(cache);
  const shots: Record<string, readonly string[]> = {};
  for (const [name, load] of scenes) shots[name] = (await load()).shots ?? [''];
  return {
    scenes: shots,
    prefabs: assetPaths('prefab'),
    windows: windowNamesOf(featuresOfAllBuilds),
  };
}
