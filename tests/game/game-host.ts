import { createHash } from 'node:crypto';
import { lifetime } from '../../src/engine';
import { fetchNetwork } from '../../src/engine/host/fetch';
import type { DecodedImage, FileRequest, HttpReply, HttpRequest } from '../../src/engine/host/host';
import { NodeHost, type NodeHostOptions } from '../../src/engine/host/node/node-host';
import { fileFaults } from '../support/file-faults';

/**
 * Decoded pictures and registered fonts, by digests of their contents. One process opens the game
 * many times, and so has to decode them only once.
 */
const images = new Map<string, DecodedImage>();
const fonts = new Set<string>();
const digestOf = (bytes: Uint8Array): string => createHash('sha1').update(bytes).digest('hex');

/**
 * A device whose network leads to one server. It knows whether the game is waiting for files, code
 * or replies. Frames are drawn only when a picture is taken, because nobody looks at the screen.
 */
export class GameHost extends NodeHost {
  override isWatched = false;
  /** Number of files, modules and replies for which the game is waiting. */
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

  /** Whether the game is waiting for files, code or the server. */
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

  /**
   * Counts `work` as pending until it is done. If the game ends first, it never receives the
   * result.
   */
  protected trackPending<T>(work: Promise<T>): Promise<T> {
    this.pending++;
    return new Promise((resolve, reject) => {
      work.finally(() => this.pending--).then(lifetime.bind(resolve), lifetime.bind(reject));
    });
  }
}
