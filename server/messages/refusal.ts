import { pbMsg } from '../../src/protocol/messages';
import { StoreError } from '../store/store-error';

/**
 * Thrown by a handler to refuse a request. The player gets the code, and none of the handler's
 * changes is stored.
 */
export class Refusal extends Error {
  constructor(
    readonly code: pbMsg.EnCode,
    /** Text that the player gets with the code. May be empty. */
    readonly text = '',
  ) {
    super(text || pbMsg.EnCode[code]);
  }
}

/**
 * Returns the reply to a failed request. The reply has the message id of the request itself,
 * because the game recognises a failure by that id. A refusal isn't logged, because it isn't a
 * fault of the server.
 */
export function encodeAndLogFailure(mid: number, error: unknown): pbMsg.NsBody {
  if (error instanceof Refusal) {
    return pbMsg.NsBody.create({ mid, code: error.code, errMsg: error.text });
  }
  // Nothing was changed, and the store has logged the reason. The game sends the request again.
  if (error instanceof StoreError) {
    return pbMsg.NsBody.create({ mid, code: pbMsg.EnCode.CODE_NET_BUSY });
  }
  console.error(`${pbMsg.EnMid[mid] ?? mid} failed:`, error);
  return pbMsg.NsBody.create({ mid, code: pbMsg.EnCode.CODE_SYSTEM_ERROR });
}
