import { pbMsg } from '../../src/protocol/messages';
import { StoreError } from '../store/store-error';

/** Thrown by a handler: the player gets the code, and nothing that was changed is stored. */
export class Refusal extends Error {
  constructor(
    readonly code: pbMsg.EnCode,
    /** For the player; the code's name when left out. */
    readonly text = '',
  ) {
    super(text || pbMsg.EnCode[code]);
  }
}

/** One body under the request's own id: nothing else counts as a failure. */
export function failureBody(mid: number, error: unknown): pbMsg.NsBody {
  if (error instanceof Refusal) {
    return pbMsg.NsBody.create({ mid, code: error.code, errMsg: error.text });
  }
  // Nothing was done, and the store has said why. The game tries again.
  if (error instanceof StoreError) {
    return pbMsg.NsBody.create({ mid, code: pbMsg.EnCode.CODE_NET_BUSY });
  }
  console.error(`${pbMsg.EnMid[mid] ?? mid} failed:`, error);
  return pbMsg.NsBody.create({ mid, code: pbMsg.EnCode.CODE_SYSTEM_ERROR });
}
