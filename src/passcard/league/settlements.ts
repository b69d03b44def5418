import { pbMsg } from '../../protocol/messages';

const { RANK_TITLE_PEAK, RANK_TITLE_REGION_PROVINCE } = pbMsg.EnRankTitle;

export type Settlement = pbMsg.ActivityRankSettleRecord;

/** A title that the player has won, and the number of stars that won it. */
export interface Honor {
  readonly info: pbMsg.TitleInfo;
  readonly score: number;
}

export const isWeekResult = ({ sRecordId }: Settlement): boolean => sRecordId !== '';

/**
 * Reads the titles among the settlements. Their `activityParam` is "1", "2_<province>" or
 * "3_<city>".
 */
export const titlesIn = (records: readonly Settlement[]): Honor[] =>
  records
    .filter((record) => !isWeekResult(record) && record.activityParam !== '')
    .map(({ activityParam, rank: rankId, score }) => {
      const [title = 0, region = 0] = activityParam.split('_').map(Number);
      const place = title === RANK_TITLE_REGION_PROVINCE ? 'provinceId' : 'cityId';
      const where = title === RANK_TITLE_PEAK ? {} : { [place]: region };
      return { info: pbMsg.TitleInfo.create({ title, rankId, ...where }), score };
    });
