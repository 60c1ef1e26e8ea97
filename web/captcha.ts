// Asks the player for the code in the server's captcha, in a box over the page.

const CAPTCHA_TIMEOUT_MS = 120_000;
/** The answer's length travels in one byte. */
const MAX_ANSWER_LENGTH = 255;

/** The typed answer, or null when the player cancels or takes too long. */
export function solveCaptcha(png: Uint8Array): Promise<string | null> {
  return new Promise((resolve) => {
    const address = URL.createObjectURL(new Blob([png.slice()], { type: "image/png" }));
    const image = element("img", { src: address, alt: "captcha" });
    const field = element("input", {
      type: "text",
      autocomplete: "off",
      autocapitalize: "off",
      spellcheck: false,
      maxLength: MAX_ANSWER_LENGTH,
    });
    const cancel = element("button", { type: "button", textContent: "Cancel" });
    const buttons = element("div", { className: "captcha-buttons" });
    buttons.append(element("button", { type: "submit", textContent: "Submit" }), cancel);
    const form = element("form", { className: "captcha-box" });
    form.append(element("h2", { textContent: "Enter the code" }), image, field, buttons);
    const overlay = element("div", { className: "captcha-overlay" });
    overlay.append(form);

    const open = new AbortController();
    const finish = (answer: string | null) => {
      clearTimeout(timer);
      open.abort();
      URL.revokeObjectURL(address);
      overlay.remove();
      if (game) game.inert = false;
      resolve(answer);
    };
    const timer = setTimeout(() => finish(null), CAPTCHA_TIMEOUT_MS);
    form.addEventListener("submit", (event) => {
      event.preventDefault();
      const answer = field.value.trim();
      if (answer !== "") finish(answer);
    });
    cancel.addEventListener("click", () => finish(null));
    // A click beside the field must not take the focus from it, or the player types into nothing.
    overlay.addEventListener("mousedown", (event) => {
      if (event.target !== field) event.preventDefault();
    });
    // The game listens to the window, so keys are kept from it before they get anywhere: the password
    // field is still open there, and an Enter on "Cancel" would log in again.
    const keepKey = (event: KeyboardEvent) => {
      event.stopPropagation();
      if (event.key === "Escape" && overlay.contains(document.activeElement)) finish(null);
    };
    window.addEventListener("keydown", keepKey, { capture: true, signal: open.signal });

    const game = document.getElementById("game");
    if (game) game.inert = true;
    document.body.append(overlay);
    field.focus();
  });
}

function element<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  properties: Partial<HTMLElementTagNameMap[K]>,
): HTMLElementTagNameMap[K] {
  return Object.assign(document.createElement(tag), properties);
}
