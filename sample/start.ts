// `npm start`: builds the page for the sample world, starts both on this machine, and says how to
// get in.
import { fileURLToPath } from "node:url";
import { buildPage } from "../tools/buildPage";
import { startSampleWorld } from "./SampleWorld";
import { buildSettings } from "./server/protocol";

const PAGE = fileURLToPath(new URL("../dist/", import.meta.url));

const { PORT = "8080" } = process.env;
const port = Number(PORT);
if (!Number.isInteger(port) || port < 0 || port > 65535) {
  throw new Error(`PORT is no port number: "${PORT}"`);
}

console.log("Building the page…");
await buildPage({ ...process.env, ...buildSettings() }, PAGE);
const world = await startSampleWorld({
  pageDir: PAGE,
  port,
  onViolation: (message) => console.error(`The client broke the protocol: ${message}`),
});
console.log(`
Vestrel is ready:  ${world.url}
Log in as "${world.account.name}" with the password "${world.account.password}".
Press Ctrl+C to stop.`);
