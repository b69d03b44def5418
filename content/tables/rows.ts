import type { Plain, pbMsg } from '../../src/protocol/messages';

/** What a file of this folder gives: rows by the name of their table. */
export type Tables = {
  readonly [Table in keyof pbMsg.ClientConfig]?: NonNullable<Plain<pbMsg.ClientConfig>[Table]>;
};

export type ItemRow = Plain<pbMsg.MergeItem>;
