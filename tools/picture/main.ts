import '../content/component-classes';
import { existsSync, readdirSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { Screen } from '../../src/engine/host/node/open-screen';
import { Node, setHost, stage } from '../../src/engine/index';
import { projectFolder } from '../content/paths';
import { assetPaths, loadAsset, PictureHost } from './content';
import type { Scene } from './scene';

/**
 * npm run picture -- NAME [--state x] [--size 750x1624] [--wait seconds] [--out file]
 *
 * Draws a scene or a prefab to build/pictures/NAME.png. Without a name it lists what there is.
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    state: { type: 'string', default: '' },
    size: { type: 'string', default: '750x1624' },
    wait: { type: 'string', default: '0.1' },
    out: { type: 'string' },
  },
});

const [width = 0, height = 0] = values.size.split('x').map(Number);
if (!(width > 0 && height > 0)) throw new Error(`--size is "${values.size}", not like 750x1624.`);
const host = new PictureHost({ width, height, background: '#fff3dc' });
setHost(host);
await stage.open();
await host.openContent();

const sceneFolder = `${import.meta.dirname}/scenes`;
const [name] = positionals;
if (!name) list();
else {
  await draw(name).catch((error: Error) => {
    console.error(error.message);
    process.exitCode = 1;
  });
}

async function draw(name: string): Promise<void> {
  const start = performance.now();
  const screen = new Screen(host);
  const root = new Node('picture');
  root.parent = stage.root;
  root.setSize(stage.size.width, stage.size.height);
  root.setPosition(stage.size.width / 2, stage.size.height / 2);

  const file = `${sceneFolder}/${name}.ts`;
  if (existsSync(file)) {
    const { scene } = (await import(file)) as { scene: Scene };
    await scene({ root, screen, state: values.state, load: loadAsset });
  } else {
    if (values.state) throw new Error(`"${name}" is a prefab: only scenes have states.`);
    root.addChild((await loadAsset('prefab', name)).instantiate());
  }
  screen.wait(Number(values.wait));
  const picture = values.out ?? `${projectFolder}/build/pictures/${name.replaceAll('/', '.')}.png`;
  await screen.savePicture(picture);
  console.log(`${picture} (${Math.round(performance.now() - start)} ms)`);
}

function list(): void {
  const scenes = existsSync(sceneFolder) ? readdirSync(sceneFolder) : [];
  console.log('Scenes:', ...scenes.map((file) => `\n  ${file.replace(/\.ts$/, '')}`));
  console.log('Prefabs:', ...assetPaths('prefab').map((path) => `\n  ${path}`));
}
