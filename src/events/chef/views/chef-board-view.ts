import { BoardData } from '../../../board/model/board-data';
import { BoardType } from '../../../board/model/game-board-define';
import { boardViewHooks } from '../../../board/view/ports';
import { BaseBoardView } from '../../../board/view/screens/base-board-view';
import { AudioManager } from '../../../core/audio-manager';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { i18nManager } from '../../../core/i18n-manager';
import { TickManager } from '../../../core/tick-manager';
import { Label, Prefab, registered } from '../../../engine';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { passOf } from '../../../passcard/model/pass-card-controller';
import { playerPorts } from '../../../player/ports';
import { AtlasViewController } from '../../../rooms/collection/atlas-view-controller';
import { vibration } from '../../../ui/settings/vibration';
import { ChefController } from '../chef-controller';
import { CHEF_ASSETS } from '../chef-windows';
import { GameBoardMachineLayer } from './game-board-machine-layer';
import { GameMachineInfoView } from './game-machine-info-view';

/**
 * The kitchen's order cards load together with its screen, because the first lesson points at a
 * card.
 */
export { ChefTaskBottom } from './chef-task-bottom';

/**
 * The kitchen's screen: a board with machines on it, and a panel below for the selected machine.
 */
@registered('ChefBoardView')
export class ChefBoardView extends BaseBoardView {
  machineLayer!: GameBoardMachineLayer;

  private readonly prefabs = this.needs({
    oven: Prefab,
    juicer: Prefab,
    machine_container: Prefab,
  });
  private machineInfo!: GameMachineInfoView;
  private openedAt = 0;

  /**
   * If the run ended while the screen was opening, there is no board any more. The view then gets a
   * temporary one, and closes before the player can touch it.
   */
  get boardData(): BoardData {
    return ChefController.instance.userChefData.board ?? new BoardData(BoardType.CHEF);
  }

  override viewPrefabDirectory(): string {
    return `${CHEF_ASSETS}/board`;
  }

  protected override onBoardInit(): void {
    const { gameBoardView: board, bottomView, prefabs } = this;
    this.machineLayer = this.addChildView(new GameBoardMachineLayer(board, prefabs));
    this.machineLayer.bindNode(board.machineLayer);
    // The button says only "back", because the player can have come from several places.
    const back = bottomView.node.find('back_btn/label');
    if (back) back.component(Label).string = i18nManager.getLabel('chef_back');
    const panel = prefabs.machine_container.instantiate();
    bottomView.node.addChild(panel);
    this.machineInfo = this.addChildView(new GameMachineInfoView(bottomView.gameItemInfoView));
    this.machineInfo.bindNode(panel);
    this.machineLayer.onRefresh = () => this.machineInfo.showMachine(this.machineLayer.selected);
    this.scope.add(boardViewHooks.chosen, (one) => one === board && this.machineLayer.refresh());
  }

  protected override onOpen(): void {
    super.onOpen();
    this.openedAt = TickManager.timestamp;
    AudioManager.instance.playMusic(AudioPath.COOK_BGMMMMM);
  }

  override onFocusEnd(): void {
    // The lesson ends in the collection of dishes. That page is loaded now, because loading it can
    // take long.
    if (GuideTrigger.run('ChefRookieChecker')) Entry.require(AtlasViewController).preloadView();
    ChefController.instance.tryParticipateIn();
    super.onFocusEnd();
  }

  protected override onClose(): void {
    super.onClose();
    AudioManager.instance.playMusicOfPlace();
  }

  protected onBackButtonHandle(): void {
    vibration.play();
    this.close();
    playerPorts.report('activityboard_time', {
      activity_name: passOf('chef').settings.trackName,
      cook_time: TickManager.timestamp - this.openedAt,
    });
  }
}
