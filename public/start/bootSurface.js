// @ts-check
// Drives the boot surface: what the start-up is doing and, when it fails, why. Stands alone, so
// that a page whose client never loads still says so.
{
  const LOG_LIMIT = 40;
  const config = window.VESTREL_CONFIG ?? null;
  const build = window.__VESTREL_BUILD__ ?? null;
  const element = (/** @type {string} */ id) =>
    /** @type {HTMLElement} */ (document.getElementById(id));
  const surface = element("boot");
  const bar = element("boot-progress");
  const stageLine = element("boot-stage");

  const addStage = (/** @type {string} */ text) => {
    driver.stages.push(text);
    stageLine.textContent = text;
    if (driver.stages.length > LOG_LIMIT) {
      driver.stages.splice(0, driver.stages.length - LOG_LIMIT);
    }
    // The client writes its own reports there, dozens for each new part of the map.
    if (!driver.ready_) console.log(`[vestrel-boot] ${text}`);
  };

  /** @type {import("../../src/client/bootSurface").BootSurface} */
  const driver = {
    failed: false,
    ready_: false,
    stages: [],
    host: config?.host ? `${config.host}:${config.port ?? "?"}` : "(none configured)",
    config,

    stage(text) {
      if (!driver.failed) addStage(text);
    },

    progress(percent, text) {
      if (driver.failed || driver.ready_) return;
      const shown = Math.min(100, Math.max(0, Number(percent) || 0));
      bar.style.width = `${shown}%`;
      if (text) stageLine.textContent = `${text} — ${shown}%`;
    },

    fail(text) {
      driver.failed = true;
      const box = element("boot-error");
      box.hidden = false;
      box.textContent = text;
      // Not with each stage: a new part of the map brings dozens, and the log is hidden until now.
      element("boot-log").textContent = driver.stages.join("\n");
      stageLine.textContent = "startup failed — see below";
      surface.classList.remove("ok");
      surface.classList.add("failed");
      console.error(`[vestrel-boot] FAIL: ${text}`);
    },

    ready() {
      if (driver.failed) return;
      driver.ready_ = true;
      bar.style.width = "100%";
      addStage("login ready");
      surface.classList.add("ok");
    },
  };
  window.__vestrelBoot = driver;

  element("boot-build").textContent = build?.label ?? "unknown";
  element("boot-host").textContent = driver.host;

  // What the page lacks is told to the element that wanted it, on its way down from the window.
  const onMissing = (/** @type {Event} */ { target }) => {
    if (!(target instanceof HTMLScriptElement)) return;
    driver.fail(
      "The client bundle failed to load or parse. The remote console of the web view says more.",
    );
  };
  window.addEventListener("error", onMissing, true);
  window.addEventListener("error", (event) => {
    const place = event.filename ? `\n at ${event.filename}:${event.lineno || 0}` : "";
    driver.fail(event.error?.stack || (event.message ? event.message + place : "script error"));
  });
  window.addEventListener("unhandledrejection", ({ reason }) => {
    driver.fail(`unhandled promise rejection:\n${reason?.stack || String(reason)}`);
  });

  driver.stage("WebView loaded");
  if (!config?.host) {
    driver.fail(
      "Development server not configured. This build has no development host: rebuild the app with " +
        "a development host that this device can reach. The phone emulator and a physical phone " +
        "reach the development machine by different addresses. Production is never a fallback.",
    );
  }
}
