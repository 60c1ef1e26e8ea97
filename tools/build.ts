// `npm run build`: the page for the settings in the environment, into `dist/`.
import { buildPage } from "./buildPage";

await buildPage(process.env, "dist");
console.log("The page is in dist/: any static web server can serve it.");
