// @ts-check
// Shows which build the page runs, and a badge once the server has a newer one.
{
  const CHECK_EVERY_MILLIS = 5000;
  const loaded = window.__VESTREL_BUILD__ ?? null;
  const line = /** @type {HTMLElement} */ (document.getElementById("build"));

  const check = async () => {
    try {
      const served = await (await fetch("/version.json", { cache: "no-store" })).json();
      if (!served?.id || served.id === loaded?.id) return;
      const badge = /** @type {HTMLElement} */ (document.getElementById("build-stale"));
      badge.textContent = `New build available — refresh (${served.label})`;
      badge.hidden = false;
    } catch {
      // No answer says nothing about a newer build.
    }
  };

  if (loaded) {
    line.textContent = loaded.label;
    check();
    setInterval(check, CHECK_EVERY_MILLIS);
    document.addEventListener("visibilitychange", () => {
      if (document.visibilityState === "visible") check();
    });
  } else {
    line.textContent = "build unknown (the page was not served by the development page server)";
  }
}
