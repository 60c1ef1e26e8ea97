// `npm run build`: the page for the settings in the environment, into `dist/`.
import { buildPage } from "./buildPage";
import { endOnSettingError } from "./settings";

const { VESTREL_PAGE_FILES, VESTREL_LOGIN_MODULUS } = process.env;

await buildPage(process.env, "dist").catch(endOnSettingError);
console.log("The page is in dist/: any static web server can serve it.");
if (!VESTREL_PAGE_FILES) {
  console.log(
    "Its art, its texts and its guide are those of the sample world. VESTREL_PAGE_FILES names a folder " +
      "with your own.",
  );
}
if (!VESTREL_LOGIN_MODULUS?.trim()) {
  console.log("Nobody can log in: VESTREL_LOGIN_MODULUS isn't set.");
}
