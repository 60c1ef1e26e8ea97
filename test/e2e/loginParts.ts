// A page's bundle that hands the login's browser parts to a test.
import { solveCaptcha } from "../../web/captcha";
import { passwordVault } from "../../web/passwordVault";
import { solveProofOfWorkOnWorker } from "../../web/proofOfWork";

const loginParts = { solveCaptcha, passwordVault, solveProofOfWorkOnWorker };

declare global {
  interface Window {
    loginParts: typeof loginParts;
  }
}

window.loginParts = loginParts;
