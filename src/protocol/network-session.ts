import { GameUtils } from '../core/game-utils';
import { Logger } from '../core/logger';
import { clock } from '../engine';
import { signRequest, unsignedRequests } from './envelope';
import { pbMsg } from './messages';
import type { NetworkConfiguration } from './network-configuration';
import { NetworkConverter } from './network-converter';
import { type CompleteCallback, NetworkRequest } from './network-request';

/** Creates the requests of one player to one server. The requests don't depend on each other. */
export class NetworkSession {
  constructor(readonly configuration: NetworkConfiguration) {}

  /**
   * Creates a request, which the caller must send. If its id or body is wrong, it fails when it is
   * sent.
   */
  POST(
    id: pbMsg.EnMid,
    body?: object | null,
    onComplete?: CompleteCallback | null,
    onCancel?: (() => void) | null,
  ): NetworkRequest {
    const fault = findRequestFault(id, body);
    if (fault) Logger.error(fault);
    const request = fault
      ? NetworkRequest.invalid()
      : new NetworkRequest(this.configuration, this.createEnvelope(id), body);
    request.setupCallbacks(onComplete, onCancel);
    return request;
  }

  /**
   * Encodes a request again. Call this after changing the body of a request that `POST` has
   * created, or after setting its `signBody`. If the body is wrong, the request stays as it was, and
   * the mistake is logged.
   */
  reencode(request: NetworkRequest | null | undefined): void {
    if (!request?.rawData) return;
    const fault = findRequestFault(request.cmd, request.rawData);
    if (fault) Logger.error(fault);
    else request.encode();
  }

  private createEnvelope(id: pbMsg.EnMid): pbMsg.NcMessage {
    const head = pbMsg.NcHead.fromObject({
      ...this.configuration.headParameters,
      // The device's time, because the game's own clock may not be set yet.
      cTime: Math.floor(clock.wallTime() / 1000),
      msgId: GameUtils.UUID(),
    });
    const { signingToken } = this.configuration;
    if (signingToken && head.uid && !unsignedRequests.has(id))
      head.sign = signRequest(head, signingToken);
    return pbMsg.NcMessage.create({ head, body: pbMsg.NcBody.create({ mid: id }) });
  }
}

function findRequestFault(id: number, body: object | null | undefined): string | null {
  if (!NetworkConverter.hasCmd(id)) return `Cmd ${id} doesn't exist in enum.`;
  if (!body) return null;
  const messageClass = NetworkConverter.messageClassFrom(id);
  if (!messageClass) return `Cmd ${id} has no matching pb message class.`;
  const fault = messageClass.verify(body);
  return fault && `Message class ${pbMsg.EnMid[id]?.slice(4)} verify failed: ${fault}`;
}
