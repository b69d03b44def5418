const MATERIALS = 3;

/** The record of one wish merge, in which three spare copies became one card. */
export interface MergeRecord {
  readonly MatIds: readonly string[];
  readonly isSuccess: number;
  readonly targetId: string;
  readonly time: number;
}

/**
 * Joins the ids of the three materials, 1 if the wish came true, the id of the card and the time,
 * such as "11-12-13-1-14-1735000000".
 */
export const writeMergeRecord = ({ MatIds, isSuccess, targetId, time }: MergeRecord): string =>
  [...MatIds.slice(0, MATERIALS), isSuccess, targetId, time].join('-');

export function parseMergeRecord(text: string): MergeRecord {
  const fields = text.split('-');
  const [isSuccess, targetId = '', time] = fields.splice(MATERIALS);
  return { MatIds: fields, isSuccess: Number(isSuccess), targetId, time: Number(time) };
}
