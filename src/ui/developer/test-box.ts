/*
 * Connects the buttons of the developer panel to the actions passed to `open`. A tap either runs
 * its action at once or, if the action has a prompt, keeps it pending until the tester confirms
 * some text. The list, the input and the report are separate nodes that taps show and hide. Other
 * code reaches the loaded panel through static methods, and an interpolator for network requests
 * passes each save it handles to the save counter.
 */
import { AssetsManager } from '../../core/assets/assets-manager';
import { GameUtils } from '../../core/game-utils';
import { i18nManager } from '../../core/i18n-manager';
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
/** Seconds between two updates of the report. */
const REPORT_EVERY = 0.5;

/** A button of the developer panel, with the action that it runs. */
@registered('TestButton')
export class TestButton extends PLButton {
  /**
   * Key into the panel's actions; the button is hidden when the list opens if no action has this
   * key.
   */
  testFun = TestFun.None;
}

/**
 * The developer panel, which changes the player's state without playing. The code of this folder is
 * only part of test builds.
 */
@registered('TestBox')
export class TestBox extends Component {
  /**
   * The panel that is loaded now, or null. `showReport` does nothing while it is null.
   */
  private static panel: TestBox | null = null;

  private parts!: ReturnType<typeof findParts<typeof needs>>;
  private actions: TestActions = {};
  /**
   * The action that waits for text. It is replaced when another action with a prompt is chosen.
   */
  private pendingAction: TestAction | null = null;
  private report = (): string => '';
  private sinceReport = 0;

  static isTest(): boolean {
    return GameUtils.isTest();
  }

  /** Counts a save of the player's record, and warns the tester if there are too many. */
  static addSyncCount(): void {
    saveCount.countSaveAndCheckLimit();
  }

  /**
   * Does nothing outside test builds. The actions are assigned before the panel joins the tree, so
   * no tap can find them missing.
   */
  static async open(actions: TestActions): Promise<void> {
    if (!TestBox.isTest()) return;
    const prefab = await AssetsManager.instance.loadPrefabAsync(PREFAB);
    const panel = prefab.instantiate();
    panel.component(TestBox).actions = actions;
    MainUI.instance?.containerNamed('fixed')?.addChild(panel);
  }

  /** Shows the text that `report` returns, and updates it regularly while the tester reads it. */
  static showReport(report: () => string): void {
    const panel = TestBox.panel;
    if (!panel) return;
    panel.report = report;
    // Has to come before `refreshReport`, which writes the text only while this node is active.
    panel.parts.reportNode.active = true;
    panel.refreshReport();
  }

  override onLoad(): void {
    TestBox.panel = this;
    saveCount.startCounting();
    NetworkRequest.registerInterpolator(SaveCounter);
    this.parts = findParts(this.node, needs, PREFAB);
    const { showBtn, testList, inputNode, reportNode, get_btn } = this.parts;
    showBtn.onTouchEnd = () => {
      // The order of these three lines matters. If a report is visible, the tap closes it and
      // doesn't open the list, so the report's state is read before it is cleared. The input
      // closes if the list has just opened.
      testList.active = !testList.active && !reportNode.active;
      inputNode.active = inputNode.active && !testList.active;
      reportNode.active = false;
      this.showAvailableButtons();
    };
    get_btn.onTouchEnd = () => this.runWithInput();
    for (const button of this.buttons)
      button.onTouchEnd = () => this.runOrAskForInput(button.testFun);
  }

  override update(delta: number): void {
    this.sinceReport += delta;
    // Refreshing also resets the timer, so a report that was just shown stays for a full interval.
    if (this.sinceReport >= REPORT_EVERY) this.refreshReport();
  }

  override onDestroy(): void {
    TestBox.panel = null;
  }

  private refreshReport(): void {
    const { reportNode, reportText } = this.parts;
    this.sinceReport = 0;
    if (reportNode.active) reportText.string = this.report();
  }

  private showAvailableButtons(): void {
    // Buttons without an action are hidden, because `actions` may cover only some of the `TestFun`
    // values.
    for (const button of this.buttons) button.node.active = button.testFun in this.actions;
  }

  private runOrAskForInput(testFun: TestFun): void {
    viewPorts.report('ClickTestBtn', { spot: TestFun[testFun] });
    const action = this.actions[testFun];
    const { testList, inputNode, inputBox, hint } = this.parts;
    // Without a prompt, the action runs immediately with an empty text, and a button that has no
    // action does nothing. `closesList` matters only here, since asking for input closes the list
    // anyway.
    if (!action?.prompt) {
      if (action?.closesList) testList.active = false;
      action?.run(this.node.worldPosition, '');
      return;
    }
    this.pendingAction = action;
    testList.active = false;
    inputNode.active = true;
    inputBox.text = '';
    hint.string = i18nManager.getLabel(action.prompt);
  }

  /**
   * Closes the input even if nothing was entered. Text of spaces alone counts as nothing, so an
   * action with a prompt never gets an empty text.
   */
  private runWithInput(): void {
    const { inputNode, inputBox } = this.parts;
    inputNode.active = false;
    const text = inputBox.text.trim();
    if (text) this.pendingAction?.run(this.node.worldPosition, text);
  }

  private get buttons(): readonly TestButton[] {
    return this.parts.testList.getComponentsInChildren(TestButton);
  }
}

/**
 * Can stand below the class because `onLoad` reads it only after the whole module has been
 * evaluated.
 */
const needs = {
  showBtn: PLButton,
  testList: Node,
  inputNode: Node,
  inputBox: EditBox,
  hint: Label,
  reportNode: Node,
  reportText: Label,
  get_btn: PLButton,
};

/**
 * Picks requests by their command, so only saves of the player's data are counted.
 */
class SaveCounter extends Interpolator {
  protected override skipWhenFailure = false;

  static override canInitWithRequest({ cmd }: NetworkRequest): boolean {
    return cmd === pbMsg.EnMid.MID_NC_USER_SAVE_DATA;
  }

  protected override onExecute(): void {
    TestBox.addSyncCount();
  }
}
