import { createHash } from 'node:crypto';
import { beforeEach, expect, it } from 'vitest';
import type { HttpReply, HttpRequest } from '../../engine';
import { openScreen, type Screen } from '../../engine/host/node/open-screen';
import { Logger } from '../logger';
import { findContent } from './find-content';

type Files = Map<string, string>;

const md5 = (text: string): string => createHash('md5').update(text).digest('hex');

/** The boot files of one build; its remote bundle has the build's time as its version. */
function bootFiles(time: number | string, platform = 'web'): Files {
  const local = 'i18n_zh|60b38|[]|1|false|false';
  const remote = `remote_reward|${time}|["gameassets_common5"]|1|true|false`;
  const fields = [platform, 'game', 'http://content', 'local', md5(local), md5(remote), 'app', '1'];
  return new Map([
    ['bundle_build.txt', [...fields, 1, time, ''].join('|')],
    [`bundle_infos_${md5(local)}.txt`, local],
    [`remote_bundle_infos_${md5(remote)}.txt`, remote],
  ]);
}

const cut = (files: Files, part: string): Files =>
  new Map([...files].map(([name, text]) => [name, name.startsWith(part) ? text.slice(3) : text]));

const encode = (text: string): Uint8Array => new TextEncoder().encode(text);

let screen: Screen;
let shipped: Files;
let server: Files | null;
let asked: string[];

const respond = async ({ url }: HttpRequest): Promise<HttpReply> => {
  if (!server) throw new Error('offline');
  asked.push(url);
  const text = server.get(url.replace('http://content/web/local/', ''));
  return { status: text === undefined ? 404 : 200, bytes: encode(text ?? 'not found') };
};

beforeEach(async () => {
  Logger.divert(() => {});
  asked = [];
  screen = await openScreen({ network: respond });
  screen.host.readPackaged = async (file) => {
    const text = shipped.get(file);
    if (text === undefined) throw new Error(`${file} is not in the package`);
    return encode(text);
  };
});

/** One start of the app: the version of the content that it uses. */
async function start(withShipped: Files, withServer: Files | null): Promise<string | undefined> {
  [shipped, server] = [withShipped, withServer];
  const { remote } = await screen.until(findContent());
  return remote.get('remote_reward')?.md5;
}

it.each([
  ['without a server', null, '5'],
  ['with an older build on the server', bootFiles(4), '5'],
  ['with a newer build on the server', bootFiles(6), '6'],
  ['with a build of no time on the server', bootFiles('soon'), '5'],
  ['with a login page in place of the server', new Map([['bundle_build.txt', '<html>']]), '5'],
  ['when the newer list arrives damaged', cut(bootFiles(6), 'remote_bundle'), '5'],
])('%s, takes the newest whole content', async (_, onServer, version) => {
  expect(await start(bootFiles(5), onServer)).toBe(version);
});

it('keeps a downloaded content for starts without a server, until the app itself is newer', async () => {
  await start(bootFiles(5), bootFiles(6));
  expect(await start(bootFiles(5), null)).toBe('6');
  expect(await start(bootFiles(5), cut(bootFiles(7), 'remote_bundle'))).toBe('6');
  expect(await start(bootFiles(8), bootFiles(6))).toBe('8');
  await screen.until(Promise.resolve());
  expect(await screen.host.files.list('')).toEqual([]);
});

it('fetches a list again that was damaged on the device or in the package', async () => {
  await start(bootFiles(5), bootFiles(6));
  const [file = ''] = await screen.host.files.list('');
  await screen.host.files.write(file, encode('remote_reward|wrong'));
  expect(await start(bootFiles(5), bootFiles(6))).toBe('6');
  expect(await start(cut(bootFiles(9), 'bundle_infos'), bootFiles(9))).toBe('9');
});

it('fails when nothing is whole, and asks no server where content comes with the app', async () => {
  await expect(start(cut(bootFiles(5), 'bundle_infos'), null)).rejects.toThrow();
  asked = [];
  expect(await start(bootFiles(5, 'wechatgame'), bootFiles(6))).toBe('5');
  expect(asked).toEqual([]);
});
