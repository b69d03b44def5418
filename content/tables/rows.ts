import type { Plain, pbMsg } from '../../src/protocol/messages';

/** Table rows by the name of their table, as each file of this folder exports them. */
export type Tables = {
  readonly [Table in keyof pbMsg.ClientConfig]?: NonNullable<Plain<pbMsg.ClientConfig>[Table]>;
};

export type ItemRow = Plain<pbMsg.MergeItem>;
