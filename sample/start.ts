// `npm start`: starts the sample world on this machine, builds the page for it, and says how to get
// in.
import { fileURLToPath } from "node:url";
import { buildPage } from "../tools/buildPage";
import { endOnSettingError } from "../tools/settings";
import { GUIDE_PAGE } from "./pageFiles";
import { startSampleWorld } from "./SampleWorld";

/** Not where `npm run build` puts the page that gets deployed. */
const PAGE = fileURLToPath(new URL("../.local/page/", import.meta.url));

const { PORT = "8080" } = process.env;
const port = Number(PORT);
if (!Number.isInteger(port) || port < 0 || port > 65535) {
  console.error(`PORT is no port number: "${PORT}"`);
  process.exit(1);
}

let openPage = () => {};
const world = await startSampleWorld({
  pageDir: new Promise((resolve) => {
    openPage = () => resolve(PAGE);
  }),
  port,
  greets: true,
  onViolation: (message) => console.error(`The client broke the protocol: ${message}`),
}).catch((error: NodeJS.ErrnoException) => {
  if (error.code !== "EADDRINUSE") throw error;
  console.error(`Port ${port} is taken. Choose another one: PORT=8081 npm start`);
  process.exit(1);
});

console.log("Building the page…");
// Whatever servers the environment names, this page belongs to the world that serves it.
const servers = {
  VESTREL_BRIDGE: "",
  VESTREL_HOST: "localhost",
  VESTREL_PORT: String(world.port),
  VESTREL_CACHE_HOST: "",
  VESTREL_CACHE_PORT: "",
};
// The login screen's buttons open what the guide has to say about each.
const links = Object.fromEntries(
  ["website", "forums", "community", "vote", "store"].map((link) => [
    `VESTREL_LINK_${link.toUpperCase()}`,
    `${world.url}${GUIDE_PAGE}#${link}`,
  ]),
);
await buildPage({ ...links, ...process.env, ...servers, ...world.buildSettings }, PAGE).catch(
  endOnSettingError,
);
openPage();
console.log(`
Vestrel is ready:  ${world.url}
In a window of any size:  ${world.url}?resizable
As on a phone:  ${world.url}?layout=mobile

Log in as "${world.account.name}" with the password "${world.account.password}".
The same password lets others in, each under a name of their own.
Press Ctrl+C to stop.`);
