/// <reference lib="dom" />

/**
 * A text over the page's lower edge that goes by itself, or with a click. It is sent as text, so it can use nothing of
 * this module.
 */
export function notice(text: string) {
  // The page may just be loading.
  if (!document.body) return addEventListener('DOMContentLoaded', () => notice(text), { once: true });
  const box = document.createElement('div');
  box.role = 'status';
  box.popover = 'manual';
  box.dataset.testid = 'shell-notice';
  box.style.cssText = `all: initial; position: fixed; inset: auto 16px 16px auto; max-width: min(520px, calc(100vw - 64px));
    padding: 10px 14px; overflow-wrap: anywhere; cursor: default; font: 13px/18px var(--font-sans, system-ui);
    color: var(--color-text, CanvasText); background: var(--color-raised, Canvas);
    border: 1px solid var(--color-line, GrayText); box-shadow: var(--shadow-float, none)`;
  document.body.append(box);
  box.showPopover();
  // A screen reader speaks only what changes.
  setTimeout(() => (box.textContent = text), 100);
  box.addEventListener('click', () => box.remove());
  setTimeout(() => box.remove(), 15_000);
}
