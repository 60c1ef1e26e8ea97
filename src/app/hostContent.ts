// What only another host than the page leaves to the client's ticks: drawing, loading and the login screen.
// The page runs them beside the ticks.
import type { ClientContent } from "../client/clientContent";
import {
  type DrawRouterState,
  type DrawStages,
  type HeldMouse,
  runDraw,
} from "../client/drawRouter";
import { type LoadCallbacks, type LoadState, loadProcess } from "../client/loadProcess";
import { type LoginInputStages, processLoginScreenInput } from "../ui/login/loginScreenInput";
import type { LoginRootState } from "../ui/login/loginScreenState";
import { type Ar5ProcessStages, ar5Process } from "./ar5Process";

export interface HostContentContext {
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

/** A feature that is missing leaves its hook out. */
export function hostContentStages(context: HostContentContext): ClientContent {
  const { draw, loadProcess: load, loginScreenInput: login, ar5Process: ar5, host } = context;
  const content: ClientContent = {};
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
