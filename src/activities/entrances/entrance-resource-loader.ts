import { AssetsManager } from '../../core/assets/assets-manager';
import type { Atlas, Frame, Prefab } from '../../engine';

const FOLDER = 'remote/-activity/entrybuttons';

/** The prefabs and pictures of all entrance buttons. They stay loaded for the rest of the game. */
export class EntranceResourceLoader {
  static async load(): Promise<EntranceResourceLoader> {
    const assets = AssetsManager.instance;
    const prefab = (name: string) => assets.loadPrefabAsync(`${FOLDER}/prefab/${name}`);
    const [layer, list, button, icons, common, roles] = await Promise.all([
      prefab('gift_pack_layer'),
      prefab('btn_list'),
      prefab('activity_btn'),
      assets.loadAtlasAsync(`${FOLDER}/icon/button_icon`),
      assets.loadAtlasAsync('gameassets/common-5/common'),
      assets.loadAssetAsync(`${FOLDER}/icon/roles`, 'json'),
    ]);
    const prefabs = { layer, list, button };
    return new EntranceResourceLoader(prefabs, icons, common, roles as Record<string, string>);
  }

  private constructor(
    readonly prefabs: Readonly<Record<'layer' | 'list' | 'button', Prefab>>,
    private readonly icons: Atlas,
    private readonly common: Atlas,
    private readonly roles: Readonly<Record<string, string>>,
  ) {}

  /** Returns the pictures of a button. The plate is grey if the feature can't be played now. */
  buttonPictures(
    look: string,
    hasGreyPlate: boolean,
  ): Record<'icon' | 'disc' | 'plate', Frame | null> {
    const role = this.roles[look];
    return {
      icon: this.icons.frame(look),
      disc: this.common.frame(`entrance/${role}`),
      plate: this.common.frame(`entrance/plate-${hasGreyPlate ? 'mute' : role}`),
    };
  }
}
