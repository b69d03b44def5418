import { entranceLooks } from '../../../../../art/entrance-looks';

export const roles = Object.fromEntries(
  Object.entries(entranceLooks).map(([look, [, role]]) => [look, role]),
);
