import { pbMsg } from '../../src/protocol/messages';

/** Thrown by an answer: the player gets the code, and nothing that was changed is stored. */
export class Refusal extends Error {
  constructor(
    readonly code: pbMsg.EnCode,
    /** For the player; the code's name when left out. */
    readonly text = '',
  ) {
    super(text || pbMsg.EnCode[code]);
  }
}
