import '../content/component-classes';
import { parseArgs } from 'node:util';
import { Screen } from '../../src/engine/host/node/open-screen';
import { Node, setHost, stage } from '../../src/engine/index';
import { projectFolder } from '../content/paths';
import { assetPaths, loadAsset, PictureHost } from './content';
import { inspect } from './inspect';
import { loadScene, sceneNames } from './scene';

/**
 * npm run picture -- NAME [--state x] [--size 750x1624] [--wait seconds] [--out file]
 *
 * Draws a scene or a prefab to build/pictures/NAME.png. Without a name it lists what there is. With
 * --all it draws contact sheets of the scenes that are named, or of all.
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    all: { type: 'boolean', default: false },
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

const [name] = positionals;
if (values.all) {
  const { drawContactSheets } = await import('./contact-sheets');
  const isSound = await drawContactSheets(name ? positionals : sceneNames(), values.size);
  process.exitCode = isSound ? 0 : 1;
} else if (!name) list();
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

  if (sceneNames().includes(name)) {
    const scene = await loadScene(name);
    await scene({ root, screen, state: values.state, load: loadAsset });
  } else {
    if (values.state) throw new Error(`"${name}" is a prefab: only scenes have states.`);
    root.addChild((await loadAsset('prefab', name)).instantiate());
  }
  screen.wait(Number(values.wait));
  const picture = values.out ?? `${projectFolder}/build/pictures/${name.replaceAll('/', '.')}.png`;
  await screen.savePicture(picture);
  process.send?.(inspect(stage.root));
  console.log(`${picture} (${Math.round(performance.now() - start)} ms)`);
}

function list(): void {
  console.log('Scenes:', ...sceneNames().map((scene) => `\n  ${scene}`));
  console.log('Prefabs:', ...assetPaths('prefab').map((path) => `\n  ${path}`));
}
