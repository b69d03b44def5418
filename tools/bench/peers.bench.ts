import '../../src/engine/host/node/environment';
import { readdirSync, statSync } from 'node:fs';
import { connect } from 'node:net';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { pbMsg } from '../../src/protocol/messages';
import { buildPageAndServer } from '../../tests/browser/build-page';
import { GameServer } from '../../tests/browser/game-server';
import { SlowConnection } from '../../tests/support/slow-connection';
import { pageFolder } from '../platforms/targets';
import { Client } from './client';
import type { Measurements } from './measure';
import { yearOldRecord } from './year-old';

async function withServer<Result>(work: (server: GameServer) => Promise<Result>): Promise<Result> {
  await buildPageAndServer();
  const server = await GameServer.start();
  return work(server).finally(() => server.stop());
}

function largestFile(): string {
  const folder = join(pageFolder('web'), 'assets');
  const sizeOf = (name: string): number => statSync(join(folder, name)).size;
  return `/assets/${readdirSync(folder).sort((a, b) => sizeOf(b) - sizeOf(a))[0]}`;
}

/**
 * Returns the megabytes that the server holds for a client that sends a thousand requests and reads
 * no reply.
 */
const memoryForUnread = () =>
  withServer(async (server) => {
    const path = largestFile();
    await (await fetch(server.address + path)).arrayBuffer();
    const before = await server.memory();
    const { port, hostname } = new URL(server.address);
    const peer = connect(Number(port), hostname).pause();
    peer.write(`GET ${path} HTTP/1.1\r\nHost: bench\r\n\r\n`.repeat(1000));
    await sleep(5000);
    const atOnce = (await server.memory()) - before;
    await sleep(60_000);
    const later = (await server.memory()) - before;
    peer.destroy();
    return { atOnce, later };
  });

let held: ReturnType<typeof memoryForUnread> | undefined;

const areas = [...pbMsg.UserData.fieldNumbers].flatMap(([name, number]) =>
  Object.hasOwn(yearOldRecord, name) ? number : [],
);

export const measurements: Measurements = {
  'memory for 1,000 unread replies, the largest file': async () => {
    held ??= memoryForUnread();
    return { value: (await held).atOnce, unit: 'MB', goal: 50 };
  },
  'memory for them a minute later': async () => {
    held ??= memoryForUnread();
    return { value: (await held).later, unit: 'MB', goal: 5 };
  },
  "a year's record arrives at 64 kbit/s with a second of latency": () =>
    withServer(async (server) => {
      const client = await new Client(server.address).logIn();
      await client.save(pbMsg.UserData.encode(yearOldRecord), areas);
      const line = await SlowConnection.open(server.address, { rate: 64_000, latency: 1 });
      client.useAddress(line.address);
      const start = performance.now();
      await client.logIn();
      const value = (performance.now() - start) / 1000;
      line.close();
      return { value, unit: 's', goal: 15 };
    }),
};
