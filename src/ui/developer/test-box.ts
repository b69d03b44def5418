import { AssetsManager } from '../../core/assets/assets-manager';
import { GameUtils } from '../../core/game-utils';
import { Component, EditBox, Label, Node, registered } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { Interpolator } from '../../protocol/network-interpolator';
import { NetworkRequest } from '../../protocol/network-request';
import { MainUI } from '../main-ui';
import { findParts } from '../parts';
import { PLButton } from '../pl-button';
import { viewPorts } from '../ports';
import { saveCount } from './save-count';
import type { TestAction, TestActions } from './test-actions';
import { TestFun } from './test-fun';

const PREFAB = 'gameassets/-views/developer/test_box';

/** One entry of the developer panel. */
@registered('TestButton')
export class TestButton extends PLButton {
  testFun = TestFun.None;
}

/** Changes the player's state without playing. Only test builds have the code of this folder. */
@registered('TestBox')
export class TestBox extends Component {
  private parts!: ReturnType<typeof findParts<typeof needs>>;
  private actions: TestActions = {};
  private asked: TestAction | null = null;

  static isTest(): boolean {
    return GameUtils.isTest();
  }
  static addSyncCount(): void {
    saveCount.add();
  }

  /** Puts the panel onto the screen. */
  static async open(actions: TestActions): Promise<void> {
    if (!TestBox.isTest()) return;
    const prefab = await AssetsManager.instance.loadPrefabAsync(PREFAB);
    const panel = prefab.instantiate();
    panel.component(TestBox).actions = actions;
    MainUI.instance?.place('fixed')?.addChild(panel);
  }

  override onLoad(): void {
    saveCount.start();
    NetworkRequest.registerInterpolator(SaveCounter);
    this.parts = findParts(this.node, needs, PREFAB);
    const { showBtn, testList, inputNode, get_btn } = this.parts;
    showBtn.onTouchEnd = () => {
      testList.active = !testList.active;
      if (testList.active) inputNode.active = false;
      this.showActions();
    };
    get_btn.onTouchEnd = () => this.confirm();
    for (const button of this.buttons) button.onTouchEnd = () => this.press(button.testFun);
  }

  private showActions(): void {
    for (const button of this.buttons) button.node.active = button.testFun in this.actions;
  }

  private press(testFun: TestFun): void {
    viewPorts.report('ClickTestBtn', { spot: TestFun[testFun] });
    const action = this.actions[testFun];
    const { testList, inputNode, inputBox, hint } = this.parts;
    if (!action?.example) {
      if (action?.closesList) testList.active = false;
      action?.run(this.node.worldPosition, '');
      return;
    }
    this.asked = action;
    testList.active = false;
    inputNode.active = true;
    inputBox.text = '';
    hint.string = action.example;
  }

  private confirm(): void {
    const { inputNode, inputBox } = this.parts;
    inputNode.active = false;
    const text = inputBox.text.trim();
    if (text) this.asked?.run(this.node.worldPosition, text);
  }

  private get buttons(): readonly TestButton[] {
    return this.parts.testList.getComponentsInChildren(TestButton);
  }
}

const needs = {
  showBtn: PLButton,
  testList: Node,
  inputNode: Node,
  inputBox: EditBox,
  hint: Label,
  get_btn: PLButton,
};

class SaveCounter extends Interpolator {
  protected override skipWhenFailure = false;

  static override canInitWithRequest({ cmd }: NetworkRequest): boolean {
    return cmd === pbMsg.EnMid.MID_NC_USER_SAVE_DATA;
  }

  protected override onExecute(): void {
    TestBox.addSyncCount();
  }
}
