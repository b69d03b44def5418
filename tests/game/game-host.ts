import { createHash } from 'node:crypto';
import { lifetime } from '../../src/engine';
import { fetchNetwork } from '../../src/engine/host/fetch';
import type { DecodedImage, FileRequest, HttpReply, HttpRequest } from '../../src/engine/host/host';
import { NodeHost, type NodeHostOptions } from '../../src/engine/host/node/node-host';
import { fileFaults } from '../support/file-faults';

/** A process opens the game many times. By their contents, its pictures and fonts are decoded once. */
const images = new Map<string, DecodedImage>();
const fonts = new Set<string>();
const digestOf = (bytes: Uint8Array): string => createHash('sha1').update(bytes).digest('hex');

/**
 * A device whose network leads to one server, and that knows whether it is at work. Nobody looks at
 * its screen, so frames are only drawn for pictures.
 */
export class GameHost extends NodeHost {
  override isWatched = false;
  /** How many files, modules and replies the game is waiting for. */
  private pending = 0;

  constructor(address: string, options: NodeHostOptions = {}) {
    super({
      ...options,
      network: (request) => {
        const url = new URL(request.url, address).href;
        const send = (one: HttpRequest) => this.trackPending(fetchNetwork.request(one));
        return fileFaults.sendThroughFaults({ ...request, url }, send);
      },
    });
  }

  /** The game waits for files, for code or for the server. */
  get isBusy(): boolean {
    return this.pending > 0;
  }

  override readPackaged(path: string, request?: FileRequest): Promise<HttpReply> {
    const read = () => this.trackPending(super.readPackaged(path));
    return fileFaults.sendThroughFaults({ url: `app/${path}`, ...request }, read);
  }

  override async decodeImage(bytes: Uint8Array): Promise<DecodedImage> {
    const key = digestOf(bytes);
    const known = images.get(key);
    const image = await this.trackPending(
      known ? Promise.resolve(known) : super.decodeImage(bytes),
    );
    images.set(key, image);
    return image;
  }

  override async addFont(family: string, bytes: Uint8Array): Promise<void> {
    const key = family + digestOf(bytes);
    if (!fonts.has(key)) await super.addFont(family, bytes);
    fonts.add(key);
  }

  trackImport<T>(loading: Promise<T>): Promise<T> {
    return this.trackPending(loading);
  }

  /** If the game ends before `work` does, it never receives the result. */
  protected trackPending<T>(work: Promise<T>): Promise<T> {
    this.pending++;
    return new Promise((resolve, reject) => {
      work.finally(() => this.pending--).then(lifetime.bind(resolve), lifetime.bind(reject));
    });
  }
}
