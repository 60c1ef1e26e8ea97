// Makes a bare clone ready for `npm start` and `npm test`: installs the exact packages of the lock
// file when they are missing or older than it. Runs before any package exists, so plain Node only.
import { execSync } from "node:child_process";
import { existsSync, statSync } from "node:fs";

const STAMP = "node_modules/.package-lock.json"; // npm writes it at the end of every install

const installed =
  existsSync(STAMP) && statSync(STAMP).mtimeMs >= statSync("package-lock.json").mtimeMs;
if (!installed) {
  console.log("Installing the packages of package-lock.json…");
  execSync("npm ci", { stdio: "inherit" });
}
