// Builds the client's content hooks from the features that its host has. A feature that is missing leaves
// its hook out. Everything a hook needs is asked for when it runs.
import type { ClientContent } from "../client/clientContent";
import {
  type DrawRouterState,
  type DrawStages,
  type HeldMouse,
  runDraw,
} from "../client/drawRouter";
import { type LoadCallbacks, type LoadState, loadProcess } from "../client/loadProcess";
import { processTextCycles, updateEntities } from "../entities/entityDriver";
import { type LoginInputStages, processLoginScreenInput } from "../ui/login/loginScreenInput";
import type { LoginRootState } from "../ui/login/loginScreenState";
import { type ReelContext, spinReels } from "../ui/panels/spinners";
import {
  type InteractionStages,
  type InteractionState,
  processInteraction,
} from "../ui/pointer/interactionPass";
import type { InterfaceUpdateState } from "../ui/state/prompts";
import type { ScreenShadow } from "../ui/state/screenShadow";
import { followTradingPost } from "../ui/typing/textDialogs";
import { type Ar5ProcessStages, ar5Process } from "./ar5Process";
import type { EntityTickContext } from "./entityTick";

export interface ContentContext {
  readonly beforePackets?: { readonly ui: InterfaceUpdateState };
  readonly spinAnimations?: ReelContext;
  readonly processShadow?: { readonly shadow: ScreenShadow };
  readonly updateEntities?: EntityTickContext;
  readonly processInteraction?: {
    readonly state: InteractionState;
    readonly stages: InteractionStages;
    /** Runs the interfaces' scripts that the pass has set off. */
    runHooks(): void;
  };
  readonly draw?: {
    state(): DrawRouterState;
    readonly stages: DrawStages;
    readonly held: HeldMouse;
  };
  readonly loadProcess?: { state(): LoadState; readonly stages: LoadCallbacks };
  readonly loginScreenInput?: { state(): LoginRootState; readonly stages: LoginInputStages };
  readonly ar5Process?: { readonly stages: Ar5ProcessStages };
  readonly host?: { clearBackground?(): void };
}

export function contentStages(context: ContentContext): ClientContent {
  const { draw, loadProcess: load, loginScreenInput: login, ar5Process: ar5, host } = context;
  const { updateEntities: entities, processInteraction: interaction } = context;
  const { spinAnimations: reels } = context;
  const shadow = context.processShadow?.shadow;
  const ui = context.beforePackets?.ui;
  const content: ClientContent = {};
  if (ui) content.beforePackets = () => followTradingPost(ui);
  if (reels) content.spinAnimations = () => spinReels(reels);
  if (shadow) content.processShadow = () => shadow.process();
  if (entities) {
    content.updateEntities = () => {
      const tables = entities.tables();
      updateEntities(tables, entities.movement(), entities.animation());
      processTextCycles(tables);
    };
  }
  if (interaction) {
    content.processInteraction = () => {
      processInteraction(interaction.state, interaction.stages);
      interaction.runHooks();
    };
  }
  if (draw) {
    content.draw = (fullRedraw) => {
      runDraw(draw.state(), draw.stages, draw.held, fullRedraw);
    };
  }
  if (load) content.loadProcess = () => loadProcess(load.state(), load.stages);
  if (login) {
    content.loginScreenInput = () => processLoginScreenInput(login.state(), login.stages);
  }
  if (ar5) content.ar5Process = () => ar5Process(ar5.stages);
  if (host?.clearBackground) content.clearBackground = () => host.clearBackground?.();
  return content;
}
