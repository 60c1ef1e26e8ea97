// @ts-check
// Publishes the page configuration and the build stamp; the build writes both values in.
window.VESTREL_CONFIG = Object.freeze(__PAGE_CONFIG__);
window.__VESTREL_BUILD__ = Object.freeze(__PAGE_BUILD__);

{
  const { host, port } = window.VESTREL_CONFIG;
  for (const id of ["target", "host-note"]) {
    const element = document.getElementById(id);
    if (element) element.textContent = `${host}:${port}`;
  }
}
