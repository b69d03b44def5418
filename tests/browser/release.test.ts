/*
 * Checks the finished build instead of the sources. The first tests read the built server and page
 * as text, and the later ones run the server as a process of its own. A build must therefore exist
 * before they start. Each test that runs the server makes a temporary folder and removes it at the
 * end.
 */
import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import {
  copyFileSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
} from 'node:fs';
import { get } from 'node:https';
import { isBuiltin } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { expect, onTestFinished, test } from 'vitest';
import { dependencies } from '../../package.json';
import { findUnsupportedCode, findUnsupportedStyles } from '../../tools/check/oldest-browser';
import { projectFolder } from '../../tools/content/paths';
import { run } from '../../tools/run/command';
import { builtServerFile } from '../../tools/run/release';
import { GameServer, waitForAddress } from './game-server';

test('the built server imports no development package', () => {
  // Finds only imports that stand on a single line, because the dot doesn't match a line break.
  const imports = readFileSync(builtServerFile, 'utf8').matchAll(/^import .*?"([^"]+)";$/gm);
  const packages = [...imports]
    .map(([, path = '']) => path.match(/^(@[^/]+\/)?[^/]+/)?.[0] ?? path)
    .filter((name) => !isBuiltin(name));
  // An empty list would pass the next check, so this makes sure that the pattern still finds
  // imports.
  expect(packages).toContain('lmdb');
  expect(Object.keys(dependencies)).toEqual(expect.arrayContaining(packages));
});

test("the built page doesn't contain the testers' panel", () => {
  const folder = join(projectFolder, 'dist/assets');
  const hasPanel = (name: string) => readFileSync(join(folder, name)).includes('DeleteDevAccount');
  expect(readdirSync(folder).filter(hasPanel)).toEqual([]);
});

test('the built page uses nothing that the oldest supported browser lacks', () => {
  const folder = join(projectFolder, 'dist');
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  const scripts = new Map<string, string>();
  // Follows the imports from the page, because the folder also contains files of earlier builds.
  const follow = (text: string): void => {
    for (const [path] of text.matchAll(/assets\/[\w-]+\.js/g)) {
      // Together with storing the script before the recursion, this ends the search when scripts
      // import each other in a circle.
      if (scripts.has(path)) continue;
      const script = readFileSync(join(folder, path), 'utf8');
      scripts.set(path, script);
      follow(script);
    }
  };
  follow(page);
  // With few or no scripts found, the check below would pass without having proved much.
  expect(scripts.size).toBeGreaterThan(50);
  expect(findUnsupportedCode([...scripts.values()])).toEqual([]);
  const styles = [...page.matchAll(/<style>(.*?)<\/style>/gs)].map(([, style = '']) => style);
  expect(findUnsupportedStyles(styles.join('\n'))).toEqual([]);
});

/**
 * The status is null if the program can't be started, so the next test is skipped there too.
 */
const hasOpenssl = spawnSync('openssl', ['version']).status === 0;

test.skipIf(!hasOpenssl)(
  "the server sends the page by https, and no files from outside the page's folders",
  async () => {
    const folder = mkdtempSync(join(tmpdir(), 'tls-'));
    onTestFinished(() => rmSync(folder, { recursive: true }));
    const [TLS_CERT, TLS_KEY] = [join(folder, 'cert.pem'), join(folder, 'key.pem')];
    // The option -nodes leaves the key without a password, so it can be read without asking for
    // one.
    const options = 'req -x509 -newkey rsa:2048 -nodes -subj /CN=localhost'.split(' ');
    await run('openssl', [...options, '-keyout', TLS_KEY, '-out', TLS_CERT]);
    const server = await GameServer.start({ TLS_CERT, TLS_KEY });
    onTestFinished(() => server.stop());

    const read = (path: string) =>
      new Promise<string>((resolve, reject) => {
        // The certificate is signed by itself, so the request has to name it as its own authority.
        // Otherwise Node.js would reject the connection.
        const ca = readFileSync(TLS_CERT);
        // The path is passed as an option, because parsing it as part of a URL would turn
        // /../package.json into /package.json before it is sent. The text is returned whatever the
        // status is, so refusals can be compared too.
        get(server.address, { path, ca }, (reply) => resolve(text(reply))).once('error', reject);
      });
    expect(await read('/')).toContain('<canvas');
    expect(await read('/licenses.txt')).toMatch(/OPEN FONT LICENSE/);
    for (const path of ['/../package.json', '/app/%2e%2e/server.js', '/src/app/main.ts']) {
      expect(await read(path)).toMatch(/^There is no file/);
    }
  },
);

// Each row holds the folder that is missing and those that are present. The second row adds
// build/app, so the message has to name build/content.
test.each([
  ['build/app', []],
  ['build/content', ['build/app']],
])(
  'the server refuses to start without %s, and says which command to run',
  async (missing, present) => {
    const folder = mkdtempSync(join(tmpdir(), 'bare-'));
    onTestFinished(() => rmSync(folder, { recursive: true }));
    mkdirSync(join(folder, 'build'));
    // Copied and not linked, because Node.js resolves a linked main file to its real path, and
    // would run the one in the project's own build folder.
    copyFileSync(builtServerFile, join(folder, 'build/server.js'));
    for (const name of ['node_modules', 'package.json', 'dist', ...present]) {
      symlinkSync(join(projectFolder, name), join(folder, name));
    }
    const { ok, output } = await run(process.execPath, [join(folder, 'build/server.js')], {
      PORT: '0',
      DATA_DIR: join(folder, 'data'),
    });
    expect(ok).toBe(false);
    // The folder and the command must stand in this order on one line of the output.
    expect(output).toMatch(new RegExp(`${missing}.*npm run build`));
  },
);

test.each(['SIGTERM', 'SIGKILL'] as const)(
  'the server ends when %s ends the npm process that started it',
  async (signal) => {
    const dataFolder = mkdtempSync(join(tmpdir(), 'npm-'));
    const env = { ...process.env, PORT: '0', DATA_DIR: dataFolder };
    // Starts npm in a process group of its own, so that the test can end npm and all its children.
    const npm = spawn('npm', ['run', 'serve'], { cwd: projectFolder, env, detached: true });
    // Registered before the wait for the address, so the processes end even if the server never
    // starts.
    onTestFinished(() => {
      endGroup(npm);
      rmSync(dataFolder, { recursive: true });
    });
    const address = await waitForAddress(npm);
    expect((await fetch(address)).status).toBe(200);
    // Signals npm alone and not its group, so the server has to end by itself. SIGKILL gives npm
    // no chance to pass anything on.
    npm.kill(signal);
    await expect
      .poll(() => fetch(address).catch(() => 'closed'), { timeout: 10_000 })
      .toBe('closed');
  },
);

/**
 * Uses Node.js instead of the `kill` command: on some systems that reads -1234 as -1, which means
 * all processes.
 */
function endGroup({ pid = 0 }: ChildProcess): void {
  // The pid is missing if npm could not be started. The default 0 must not be used, because it
  // would address the test's own process group.
  try {
    // A negative number addresses the whole group, which exists because npm was started with
    // `detached`.
    if (pid) process.kill(-pid, 'SIGKILL');
  } catch {
    // All processes of the group have ended already.
  }
}
