// The login screen: what the player types and clicks, the exchange it starts, and how it looks.
import type { Point } from "../core/geometry";
import { ConnectionClosedError, type Transport } from "../net/transport";
import {
  type LoginEnvironment,
  type LoginOutcome,
  LoginRejectedError,
  type LoginSession,
  login,
  NoAnswerError,
} from "../protocol/LoginClient";
import type { Raster2D } from "../rendering/pixels/Raster2D";
import type { Font } from "../rendering/text/font";
import type { Widget } from "../ui/components/widget";
import type { AccountSlots } from "../ui/login/accounts";
import type {
  FadeAssets,
  FormAssets,
  LoadingAssets,
  LoginLink,
  LoginStyle,
} from "../ui/login/loginArt";
import { drawLoginForm, type FormStages } from "../ui/login/loginForm";
import { computeLoginHovers } from "../ui/login/loginHovers";
import {
  drawLoginFadeIn,
  drawLoginLoadingScreen,
  type FadeStages,
  type LoadingStages,
  type LoadProgress,
} from "../ui/login/loginScreenDraw";
import { type LoginInputStages, processLoginScreenInput } from "../ui/login/loginScreenInput";
import { drawLoginScreen, type LoginScreenArm } from "../ui/login/loginScreenRouter";
import { newLoginRootState } from "../ui/login/loginScreenState";

export interface LoginRootPorts {
  readonly loadingAssets: LoadingAssets;
  readonly fadeAssets: FadeAssets;
  readonly formAssets: FormAssets;
  readonly fonts: { readonly small: Font; readonly regular: Font; readonly bold: Font };
  /** Where the pointer was in the last input sample. */
  pointer(): Point;
  /** Whether the last sample holds a left click. */
  clicked(): boolean;
  /** Where the left click was pressed that this frame may act on; null for none. */
  frameClick(): Point | null;
  /** The next typed character, -1 for none. */
  readChar(): number;
  widget(id: number): Widget | null;
  drawWidgets(root: Widget, x: number, y: number): void;
  advanceAnimation(elapsed: number, id: number): void;
  resetAnimation(id: number): void;
  /** The saved accounts, those on the plates first. */
  accounts(): AccountSlots;
  /** Forgets the account of a plate. */
  removeAccount(plate: number): void;
  readonly transport: Transport;
  readonly host: string;
  readonly port?: number | undefined;
  readonly environment: LoginEnvironment;
  readonly style: LoginStyle;
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  report?(text: string): void;
  openLink?(link: LoginLink): void;
  /** Takes over the session. When it throws, the login has failed and the connection is closed. */
  onLoggedIn?(session: LoginSession): void;
  toggleLoginMusic?(): void;
}

/** How often a lost game is looked for, and the pause between two attempts. */
const RECONNECT_ATTEMPTS = 6;
const RECONNECT_PAUSE_MILLIS = 2500;
/** All attempts together: whoever waits for a server that doesn't answer can do nothing else. */
const RECONNECT_LIMIT_MILLIS = 45_000;
/** How long one of them waits for a stream, and for each of the server's answers. */
const RECONNECT_PATIENCE_MILLIS = 15_000;
/** The server hasn't noticed yet that the player has lost the game. */
const STILL_LOGGED_IN = 5;

interface Credentials {
  readonly username: string;
  readonly password: string;
}

/** Why an exchange has come to nothing. */
interface LoginFailure {
  /** What the player reads. */
  readonly message: string;
  /** The same exchange may succeed in a moment. */
  readonly passing: boolean;
}

export class LoginRoot {
  readonly ports: LoginRootPorts;
  readonly state = newLoginRootState();
  session: LoginSession | null = null;
  /** Those of the last exchange: the fields may have changed since. */
  credentials: Credentials = { username: "", password: "" };
  /** An exchange is in flight or has succeeded. */
  submitting = false;
  private readonly inputStages: LoginInputStages;
  private readonly drawStages: LoadingStages & FadeStages & FormStages;

  constructor(ports: LoginRootPorts) {
    this.ports = ports;
    this.inputStages = {
      readChar: () => ports.readChar(),
      login: (username, password) => this.submit(username, password),
      account: (index) => ports.accounts()[index] ?? null,
      removeAccount: (index) => ports.removeAccount(index),
    };
    this.drawStages = {
      smallFont: ports.fonts.small,
      regularFont: ports.fonts.regular,
      boldFont: ports.fonts.bold,
      pointer: () => ports.pointer(),
      clicked: (x, y, width, height) => this.clickedIn(x, y, width, height),
      openLink: (link) => ports.openLink?.(link),
      toggleLoginMusic: () => this.toggleMusic(),
      widget: (id) => ports.widget(id),
      drawWidgets: (root, x, y) => ports.drawWidgets(root, x, y),
      advanceAnimation: (elapsed, id) => ports.advanceAnimation(elapsed, id),
      resetAnimation: (id) => ports.resetAnimation(id),
      accounts: () => ports.accounts(),
    };
  }

  get loggedIn(): boolean {
    return this.session !== null;
  }

  /** One logic tick. */
  process(): void {
    this.state.loopCycle = (this.state.loopCycle + 1) | 0;
    this.applyHovers();
    this.state.clickPending = this.ports.clicked();
    processLoginScreenInput(this.state, this.inputStages);
  }

  private applyHovers(): void {
    const { state, ports } = this;
    const accounts = ports.accounts();
    const hovers = computeLoginHovers({
      pointer: ports.pointer(),
      withoutForm: state.isLoading || state.twoFactor,
      canvasWidth: ports.canvasWidth,
      canvasHeight: ports.canvasHeight,
      accountPresent: state.accountHovers.map((_, slot) => Boolean(accounts[slot])),
    });
    Object.assign(state, hovers);
  }

  /** Starts an exchange, unless one is in flight; its outcome shows in a later tick. */
  submit(username: string, password: string): void {
    if (this.submitting) return;
    this.submitting = true;
    this.state.loggingIn = true;
    this.state.message = "Connecting to server...";
    this.credentials = { username, password };
    void this.exchange().then((failure) => {
      if (failure) this.fail(failure.message);
    });
  }

  /** Logs in once more for a player who has lost the game, and who goes on seeing it meanwhile. */
  async reconnect(): Promise<void> {
    const deadline = performance.now() + RECONNECT_LIMIT_MILLIS;
    const timeLeft = () => deadline - performance.now();
    const attemptOnce = () => this.exchange(Math.min(RECONNECT_PATIENCE_MILLIS, timeLeft()));
    let failure = await attemptOnce();
    for (let attempt = 1; attempt < RECONNECT_ATTEMPTS; attempt++) {
      if (!this.loggedIn || !failure?.passing || timeLeft() <= RECONNECT_PAUSE_MILLIS) break;
      await new Promise((resolve) => setTimeout(resolve, RECONNECT_PAUSE_MILLIS));
      failure = await attemptOnce();
    }
    if (failure) this.leave(`Connection lost. ${failure.message}`);
  }

  /** Shows the screen again after a game, as nobody has used it, with the reason why the game is over. */
  leave(message: string): void {
    const { fadeValue, loginMusic, rememberMe } = this.state;
    Object.assign(this.state, newLoginRootState(), { fadeValue, loginMusic, rememberMe, message });
    this.session = null;
    this.submitting = false;
    this.credentials = { username: "", password: "" };
  }

  /**
   * Answers null for a player who is in the game now. `patience` bounds each wait for the server, in
   * milliseconds; the player's own time over a captcha doesn't count.
   */
  private async exchange(patience?: number): Promise<LoginFailure | null> {
    const { transport, host, port, environment } = this.ports;
    try {
      // A player may take his time over the captcha, so silence doesn't end the connection.
      const target = {
        host,
        port,
        idleTimeoutMs: 0,
        ...(patience !== undefined && { connectTimeoutMs: patience, replyTimeoutMs: patience }),
      };
      return this.conclude(await login(transport, this.credentials, environment, target));
    } catch (error) {
      this.ports.report?.(`login failed: ${error}`);
      return { message: failureMessage(error), passing: !(error instanceof LoginRejectedError) };
    }
  }

  private conclude(outcome: LoginOutcome): LoginFailure | null {
    const { state, ports } = this;
    if (outcome.status === "success") {
      const { code, rights, flagged, connection, cipher } = outcome;
      this.enter({ code, rights, flagged, connection, cipher });
      return null;
    }
    const { code, messages } = outcome;
    state.loginFailures = (state.loginFailures + 1) | 0;
    ports.report?.(`login rejected: code ${code} — ${messages.join(" / ")}`);
    return { message: messages.join("\n"), passing: code === STILL_LOGGED_IN };
  }

  private enter(session: LoginSession): void {
    const { state, ports } = this;
    this.session = session;
    state.loggedIn = true;
    state.message = "";
    ports.report?.(`logged in (code ${session.code}, rights ${session.rights})`);
    try {
      ports.onLoggedIn?.(session);
    } catch (error) {
      // Without a client the game screen would be dead: the player gets the login screen back.
      session.connection.close();
      this.session = null;
      state.loggedIn = false;
      throw error;
    }
  }

  private fail(message: string): void {
    this.state.message = message;
    this.state.loggingIn = false;
    this.submitting = false;
  }

  /** Draws one frame. */
  draw(raster: Raster2D, loading: LoadProgress): LoginScreenArm {
    const { state, ports, drawStages } = this;
    return drawLoginScreen(
      { lobbyOpen: false, isLoading: state.isLoading },
      {
        initDrawingArea: () => raster.resetClip(),
        loadingScreen: () =>
          drawLoginLoadingScreen(raster, ports.loadingAssets, drawStages, loading),
        fadeIn: () => {
          const { fadeValue, loginMusic } = state;
          const shown = { fadeValue, loginMusic, style: ports.style };
          const fade = drawLoginFadeIn(raster, ports.fadeAssets, drawStages, shown);
          state.fadeValue = fade.fadeValue;
          return fade;
        },
        form: (originX, originY) =>
          drawLoginForm(raster, ports.formAssets, drawStages, state, originX, originY),
      },
    );
  }

  /** Whether the frame's click was pressed in a rectangle, its edges included. */
  clickedIn(x: number, y: number, width: number, height: number): boolean {
    const click = this.ports.frameClick();
    return (
      click !== null &&
      click.x >= x &&
      click.x <= x + width &&
      click.y >= y &&
      click.y <= y + height
    );
  }

  private toggleMusic(): void {
    this.state.loginMusic = !this.state.loginMusic;
    this.ports.toggleLoginMusic?.();
  }
}

/** What the player reads after an exchange that failed. */
function failureMessage(error: unknown): string {
  if (error instanceof LoginRejectedError) return error.messages.join("\n");
  if (error instanceof ConnectionClosedError) return "The server closed the connection.";
  if (error instanceof NoAnswerError) return "The server doesn't answer.";
  return "Error connecting to server.";
}
