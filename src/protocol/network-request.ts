import { binaryToString } from '../core/collections';
import { Logger } from '../core/logger';
import { PromiseError } from '../core/promise-error';
import { TickManager } from '../core/tick-manager';
import { callSafely, NetworkError as HttpError, type HttpReply, host } from '../engine';
import { fromBase64, toBase64 } from './base64';
import { findReplyFault } from './envelope';
import { pbMsg } from './messages';
import { NetworkConfiguration } from './network-configuration';
import { NetworkConverter } from './network-converter';
import { HTTPResult, NetworkError, SLOWEST_UPLOAD } from './network-defines';
import { NetworkResponse } from './network-response';
import { requestSucceeded } from './ports';
import { redactForLog } from './redact-for-log';

export type CompleteCallback = (
  success: boolean,
  response: NetworkResponse | null,
  error: Error | null,
) => void;

/**
 * A hook that handles replies of the server, no matter which feature sent the request. An instance
 * is created for each reply that the hook accepts.
 */
export interface InterpolatorClass {
  canInitWithRequest(request: NetworkRequest): boolean;
  new (request: NetworkRequest): { execute(): void };
}

/** One request to the game's server and its reply. `NetworkSession.POST` creates it. */
export class NetworkRequest {
  private static interpolators: readonly InterpolatorClass[] = [];

  /**
   * Seconds after which the request fails if nothing is heard from the server. The time in which a
   * long request is being sent doesn't count.
   */
  timeout: number;
  result = HTTPResult.Undefined;
  /** The server's reply, even if it is a refusal. Null if no readable reply arrived. */
  response: NetworkResponse | null = null;
  error: Error | null = null;
  /**
   * Whether the server refused the request as too large. It would refuse the same request again.
   */
  isTooLarge = false;
  /**
   * Returns the seconds since the request was sent. The server's reply can't be older than that.
   */
  secondsSinceSent = (): number => 0;

  /**
   * Signs a part of the body. The signature also covers values of the head, so this is called each
   * time before the body is encoded.
   */
  signBody: (head: pbMsg.NcHead) => void = () => {};

  private readonly token: string;
  private data: Uint8Array | null = null;
  private running: AbortController | null = null;
  private onComplete: CompleteCallback | null = null;
  private onCancel: (() => void) | null = null;

  constructor(
    private readonly configuration: NetworkConfiguration,
    /**
     * The complete message. Code that signs a part of the body needs the time and id from its head.
     */
    readonly msgRawData: pbMsg.NcMessage,
    readonly rawData: object | null = null,
  ) {
    this.timeout = configuration.timeout;
    this.token = configuration.signingToken;
  }

  /** Creates a request that fails as soon as it is sent. */
  static invalid(): NetworkRequest {
    return new NetworkRequest(new NetworkConfiguration(''), pbMsg.NcMessage.create());
  }

  /** Adds a hook, which runs after the reply to each request that the hook accepts. */
  static registerInterpolator(replyHook: InterpolatorClass): void {
    if (NetworkRequest.interpolators.includes(replyHook)) return;
    NetworkRequest.interpolators = [...NetworkRequest.interpolators, replyHook];
  }

  get cmd(): pbMsg.EnMid {
    return this.msgRawData.body?.mid ?? pbMsg.EnMid.MID_UNKNOWN;
  }

  /** Whether the request has no known message id, so that it can't be sent. */
  get isNotValid(): boolean {
    return this.cmd === pbMsg.EnMid.MID_UNKNOWN;
  }

  get isSuccess(): boolean {
    return this.result === HTTPResult.Success;
  }

  /**
   * The code with which the server refused the request. 0 if there is no refusal, or if the reply
   * belongs to another request.
   */
  get refusalCode(): number {
    const { response } = this;
    const isEcho = response?.rawResponseMessage.msgId === this.msgRawData.head?.msgId;
    return response && isEcho ? response.errorCode : 0;
  }

  setupCallbacks(onComplete?: CompleteCallback | null, onCancel?: (() => void) | null): void {
    this.onComplete = onComplete ?? this.onComplete;
    this.onCancel = onCancel ?? this.onCancel;
  }

  /** Encodes the body as it is now. The head keeps its time, id and signature. */
  encode(): void {
    const { head, body } = this.msgRawData;
    if (head) this.signBody(head);
    const messageClass = NetworkConverter.messageClassFrom(this.cmd);
    if (body && messageClass && this.rawData) body.body = messageClass.encode(this.rawData);
    this.data = pbMsg.NcMessage.encode(this.msgRawData);
  }

  /**
   * Sends the request, and reports the outcome once. A failed request may be sent again, because
   * the server recognises its id. If the server has already handled the request and only the reply
   * was lost, it sends the same reply again.
   */
  send(onComplete?: CompleteCallback, onCancel?: () => void): void {
    if (this.running) {
      Logger.error(`${this.name} is under way and can't be sent again.`);
      onComplete?.(false, null, NetworkError.RequestInvalid);
      return;
    }
    this.setupCallbacks(onComplete, onCancel);
    this.result = HTTPResult.Undefined;
    this.response = null;
    this.error = null;
    if (this.isNotValid) this.completeWithError(NetworkError.RequestInvalid);
    else void this.sendAndHandleReply();
  }

  /** Resolves with the request itself, after the response hooks have run. */
  sendAsync(): Promise<this> {
    if (this.onComplete) {
      Logger.warn('[complete callback] has been set, it will be ignored.');
    }
    return new Promise((resolve, reject) => {
      this.send(
        (success, _response, error) => (success ? resolve(this) : reject(error)),
        () => reject(new PromiseError('Request cancelled.')),
      );
    });
  }

  /**
   * Ignores everything that arrives from now on. The server may still have carried out the request.
   */
  cancel(): void {
    if (!this.running) return;
    this.running.abort();
    const { onCancel } = this;
    this.setResultAndClearCallbacks(HTTPResult.Cancel);
    if (onCancel) callSafely(`${this.name} cancelled`, onCancel);
  }

  /** Name of the message, for the log. */
  get name(): string {
    return pbMsg.EnMid[this.cmd] ?? String(this.cmd);
  }

  private async sendAndHandleReply(): Promise<void> {
    const running = new AbortController();
    this.running = running;
    this.secondsSinceSent = TickManager.startStopwatch();
    if (Logger.isVerbose) {
      const [head, body] = [this.msgRawData.head, this.rawData].map(redactForLog);
      Logger.info(`[POST Request ${this.name}]:`, { head, body });
    }
    let reply: HttpReply | null = null;
    let error = NetworkError.XMLHttpRequestProblem;
    try {
      if (!this.data) this.encode();
      const data = toBase64(this.data as Uint8Array);
      reply = await host().network.request({
        url: this.configuration.baseURL,
        method: 'POST',
        form: { data },
        silenceTimeout: this.timeout + Math.floor(data.length / SLOWEST_UPLOAD),
        signal: running.signal,
      });
    } catch (cause) {
      if (!(cause instanceof HttpError)) Logger.error(`${this.name} can't be sent:`, cause);
      else if (cause.kind === 'timeout') error = NetworkError.Timeout;
    }
    if (this.running !== running) return;
    if (reply) this.handleReply(reply);
    else this.completeWithError(error);
  }

  private handleReply({ status, bytes }: HttpReply): void {
    this.isTooLarge = status === 413;
    const response = status >= 200 && status <= 399 ? this.parseReply(bytes) : null;
    if (!response) {
      this.completeWithError(NetworkError.ResponseNotValid);
      return;
    }
    const fault = findReplyFault(this.msgRawData, response.rawResponseMessage, [
      this.token,
      // The reply may be signed with a new token, if a login has changed the token in the meantime.
      this.configuration.signingToken,
    ]);
    if (fault) Logger.error(fault);
    if (Logger.isVerbose) Logger.info(`[POST Response ${this.name}]:`, response.description());
    this.response = response;
    if (!fault && response.isSuccess) {
      this.complete(HTTPResult.Success, response, null);
      requestSucceeded.emit();
    } else {
      const reason = `[${this.name} Error]: ${response.errorMessage()}`;
      this.completeWithError(NetworkError.ResponseServerError(reason));
    }
    this.runResponseHooks();
  }

  private parseReply(bytes: Uint8Array): NetworkResponse | null {
    try {
      const message = pbMsg.NsMessage.decode(fromBase64(binaryToString(bytes)));
      return NetworkResponse.parseMessage(this.cmd, message);
    } catch (error) {
      Logger.error(`The reply to ${this.name} can't be read:`, error);
      return null;
    }
  }

  private runResponseHooks(): void {
    for (const hook of NetworkRequest.interpolators) {
      callSafely(`A response hook of ${this.name}`, () => {
        if (hook.canInitWithRequest(this)) new hook(this).execute();
      });
    }
  }

  private completeWithError(error: Error): void {
    this.complete(HTTPResult.Failure, null, error);
  }

  private complete(
    result: HTTPResult,
    response: NetworkResponse | null,
    error: Error | null,
  ): void {
    const { onComplete } = this;
    this.error = error;
    this.setResultAndClearCallbacks(result);
    if (!onComplete) return;
    callSafely(`${this.name} completed`, () => onComplete(error === null, response, error));
  }

  private setResultAndClearCallbacks(result: HTTPResult): void {
    this.result = result;
    this.running = null;
    this.onComplete = null;
    this.onCancel = null;
  }
}
