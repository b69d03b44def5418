import { signOperations } from '../../src/protocol/envelope';
import { pbMsg } from '../../src/protocol/messages';
import { type Feature, forPlayer, type PlayerContext } from '../messages/feature';
import { Refusal } from '../messages/refusal';

const { EnCode } = pbMsg;

export const save: Feature = {
  routes: [
    forPlayer(pbMsg.NcUserSaveData, (context, upload) => {
      storeUpload(context, upload);
      return [];
    }),
  ],
};

/** Takes over the areas that the player changed. Requests that change the record bring them as well. */
export function storeUpload(
  { player, head, token, now }: PlayerContext,
  upload: pbMsg.NcUserSaveData | null,
): void {
  if (!upload) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  const { data, validData, version, preVersion } = upload;
  // Without a version to build on, it is the first upload of a session or the one after a failure,
  // and holds the whole record.
  const fits = version > player.version && (!preVersion || preVersion === player.version);
  if (!fits) throw new Refusal(EnCode.CODE_INVALID_USER_DATA_VERSION);

  const operations = data?.operationData;
  if (operations?.data.length) {
    const sign = signOperations(head, token, Buffer.from(operations.data).toString('base64'));
    if (operations.sign !== sign) throw new Refusal(EnCode.CODE_DATA_VERIFY_FAIL);
  }
  // The record is handed out at each login; the token is no part of it.
  if (data?.playerData?.userToken) data.playerData.userToken = '';
  player.countPlayedDay(now);
  player.writeAreas(data ?? pbMsg.UserData.create(), validData, version);
}
