/// <reference lib="dom" />
import type { Menu, MenuItem } from '../../menu.ts';

interface FrameOptions {
  origin: string;
  menus: Menu[];
  isMac: boolean;
  isDevelopment: boolean;
}

/** Only the scripts of this file have it: they run beside the page's own, in a world that those can't reach. */
declare function velmoraCommand(name: string): void;

/**
 * Holds the window while it closes, runs the menu's keys, and keeps those of the browser from acting. It is sent as
 * text, so it can use nothing of this module.
 */
export function frame({ origin, menus, isMac, isDevelopment }: FrameOptions) {
  if (window !== window.top) return;
  velmoraCommand('pageStarted');
  // What a foreign page, as that of a sign-on, may lose is its own business.
  if (location.origin === origin) addEventListener('beforeunload', (event) => event.preventDefault());

  const codes: Record<string, string> = { numadd: 'NumpadAdd', numsub: 'NumpadSubtract', num0: 'Numpad0' };
  /** "+" needs Shift on some keyboards, and is "=" without it. */
  const characters: Record<string, string[]> = { Plus: ['+', '='], '-': ['-', '_'] };
  const letters = /^[a-z]$/i;

  function isPressed(item: MenuItem, event: KeyboardEvent) {
    if (!item.key) return false;
    const parts = /^((?:\w+\+)*)(.+)$/.exec(item.key) as RegExpExecArray;
    const [, modifiers, key] = parts;
    const [main, other] = isMac ? [event.metaKey, event.ctrlKey] : [event.ctrlKey, event.metaKey];
    if (other || main !== modifiers.includes('Ctrl') || event.altKey !== modifiers.includes('Alt')) return false;
    if (codes[key]) return event.code === codes[key];
    if (event.shiftKey && (letters.test(key) || key.length > 1) && !characters[key]) return false;
    return (characters[key] ?? [key.toLowerCase()]).includes(event.key.toLowerCase());
  }

  /** The page gets them; what the browser would do with them is no command of this program. */
  const ofBrowser = isMac
    ? /^Command\+(Shift\+[a-eijnort]|[dlnorstu])$/i
    : /^(F1|F5|F7|F12|Ctrl\+(F5|[dehjklnorstu]|Shift\+([a-eijmnopqrtw]|Delete))|Shift\+Escape)$/i;

  function isForText(event: Event) {
    const target = event.composedPath()[0] as HTMLElement;
    return target.isContentEditable || target.matches?.('input, textarea');
  }

  const items = menus.flatMap((menu) => menu.items);
  addEventListener(
    'keydown',
    (event) => {
      const item = items.find((one) => isPressed(one, event));
      if (item?.command) {
        event.preventDefault();
        event.stopImmediatePropagation();
        velmoraCommand(item.command);
        return;
      }
      const modifiers = [event.ctrlKey && 'Ctrl', event.metaKey && 'Command', event.shiftKey && 'Shift'];
      if (ofBrowser.test([...modifiers.filter(Boolean), event.key].join('+'))) event.preventDefault();
    },
    true,
  );
  // The browser would zoom, and the next start wouldn't know.
  addEventListener('wheel', (event) => event.ctrlKey && event.preventDefault(), { capture: true, passive: false });

  // A file or a link that misses its place in the page would take the place of the page, or open another window.
  for (const name of ['dragover', 'drop'] as const)
    addEventListener(name, (event) => {
      const types = event.dataTransfer?.types ?? [];
      const isLink = types.includes('text/uri-list') && !isForText(event);
      if (event.defaultPrevented || !event.dataTransfer || !(types.includes('Files') || isLink)) return;
      event.preventDefault();
      event.dataTransfer.dropEffect = 'none';
    });

  // The browser's own menu serves whoever writes or copies; else it only offers to reload and to inspect.
  addEventListener('contextmenu', (event) => {
    if (!isDevelopment && !isForText(event) && !String(getSelection())) event.preventDefault();
  });
}
