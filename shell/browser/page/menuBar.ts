/// <reference lib="dom" />
import type { Menu } from '../../menu.ts';

/**
 * This only tells the type checker about the function. It has to exist in the world where the text
 * runs, and run hands it the command of the chosen item.
 */
declare function velmoraCommand(name: string): void;

/**
 * The menu bar: out of sight until Alt or F10, then over the page's top edge. It takes no focus from the page, whose
 * scripts can't look into it. It is sent as text, so it can use nothing of this module.
 */
export function menuBar(all: Menu[]) {
  if (window !== window.top) return;
  // The indexes in `menu`, `item` and the data attributes count in these lists without the hidden
  // items, not in `all`.
  const menus = all.map(({ label, items }) => ({ label, items: items.filter((item) => !item.isHidden) }));
  const host = document.createElement('div');
  // A manual popover lies in the top layer above the page and isn't closed by the browser on a
  // click elsewhere or on Escape, so hide has to do that.
  host.popover = 'manual';
  // "all" resets what the page's styles set on the host but leaves custom properties alone, so the
  // colours below still come from the page.
  host.style.cssText = 'all: initial; position: fixed; inset: 0 0 auto; width: 100%; height: 0; overflow: visible';
  const root = host.attachShadow({ mode: 'closed' });
  const style = document.createElement('style');
  style.textContent = `
    [role=menubar] { display: flex; color: var(--color-text, CanvasText); background: var(--color-strip, Canvas);
      border-bottom: 1px solid var(--color-line, GrayText); font: 13px/18px var(--font-sans, system-ui); cursor: default }
    [role=menuitem] { white-space: nowrap; padding: 4px 10px; position: relative }
    [role=menu] { position: absolute; top: 100%; left: 0; min-width: 230px; padding: 4px 0;
      color: var(--color-text, CanvasText); background: var(--color-raised, Canvas);
      border: 1px solid var(--color-line, GrayText); box-shadow: var(--shadow-float, none) }
    [role=menu] [role=menuitem] { display: flex; justify-content: space-between; gap: 32px; padding: 5px 12px }
    .chosen { background: var(--color-accent-fill, Highlight); color: white }
    [aria-disabled] { color: var(--color-muted, GrayText) }`;

  /** The open menu, and its chosen item; -1 is none, and `isDown` is false while only the bar is there. */
  let menu = -1;
  let item = -1;
  let isDown = false;

  function element(role: string, isChosen: boolean, ...children: (Node | string)[]) {
    const made = document.createElement('div');
    made.role = role;
    if (isChosen) made.className = 'chosen';
    made.append(...children);
    return made;
  }

  // The letter after "&" is underlined: "E&xit" becomes "E", an underlined "x" and "it". A label
  // without "&" stays as it is.
  function text(label: string) {
    const [before, after] = label.split('&');
    const made = document.createElement('span');
    made.append(before);
    if (after) {
      const letter = document.createElement('u');
      letter.append(after[0]);
      made.append(letter, after.slice(1));
    }
    return made;
  }

  // Builds the whole bar anew from `menu`, `item` and `isDown`, so nothing in the old elements has
  // to be updated.
  function draw() {
    const bar = menus.map(({ label, items }, index) => {
      const title = element('menuitem', index === menu && item < 0, text(label));
      title.dataset.menu = String(index);
      if (index !== menu || !isDown) return title;
      const rows = items.map(({ label, key = '', command }, row) => {
        const made = element('menuitem', row === item, text(label), key);
        made.dataset.item = String(row);
        if (!command) made.ariaDisabled = 'true';
        return made;
      });
      // The open menu is a child of its title, which places it right below.
      title.append(element('menu', false, ...rows));
      return title;
    });
    root.replaceChildren(style, element('menubar', false, ...bar));
  }

  // Without `down` an open menu stays open and a bare bar stays bare. The index wraps around: with
  // 3 menus, -1 becomes 2 and 3 becomes 0.
  function show(nextMenu: number, nextItem = -1, down = isDown) {
    // hide takes the host out of the document, and showPopover throws on an element that isn't in
    // one, so it is appended first.
    if (!host.isConnected) {
      document.documentElement.append(host);
      host.showPopover();
    }
    [menu, item, isDown] = [(nextMenu + menus.length) % menus.length, nextItem, down];
    draw();
  }

  function hide() {
    host.remove();
    [menu, item, isDown] = [-1, -1, false];
  }

  function run(index: number) {
    // Read before hide, which sets `menu` to -1. An index of -1, from a letter that no item has,
    // finds nothing and leaves the menu open.
    const command = menus[menu].items[index]?.command;
    if (!command) return;
    hide();
    velmoraCommand(command);
  }

  // "E&xit" answers to "x", and a label without "&" to its first letter. With the same letter
  // twice, the first one wins.
  const letterOf = (label: string) => (label.split('&')[1] ?? label)[0].toLowerCase();
  const byLetter = (list: { label: string }[], key: string) =>
    list.findIndex(({ label }) => letterOf(label) === key.toLowerCase());

  /** Steps over what can't be chosen. */
  function step(by: 1 | -1) {
    const { items } = menus[menu];
    // Going up with nothing chosen starts behind the end: of 5 items, (5 - 1 + 5) % 5 is 4, the
    // last. Going down starts at -1 and comes to 0.
    let next = item < 0 && by < 0 ? items.length : item;
    do next = (next + by + items.length) % items.length;
    while (!items[next].command);
    show(menu, next, true);
  }

  const keys: Record<string, () => void> = {
    Escape: hide,
    ArrowRight: () => show(menu + 1),
    ArrowLeft: () => show(menu - 1),
    ArrowDown: () => step(1),
    ArrowUp: () => step(-1),
    Enter: () => (item < 0 ? step(1) : run(item)),
  };

  let isAltAlone = false;
  function onKeyDown(event: KeyboardEvent) {
    const { key, altKey, ctrlKey, shiftKey } = event;
    // Each key sets this anew, so in Alt+F the "F" clears it, and letting go of Alt then leaves
    // the bar alone.
    isAltAlone = key === 'Alt' && !ctrlKey && !shiftKey;
    const isOpen = menu >= 0;
    // With AltGr, Windows reports Ctrl and Alt together; that types a character and opens no menu.
    const opened = altKey && !ctrlKey && key.length === 1 ? byLetter(menus, key) : -1;
    if (opened >= 0) show(opened, -1, true);
    else if (key === 'F10' && !shiftKey) isOpen ? hide() : show(0);
    else if (!isOpen || key === 'Alt') return;
    else if (keys[key]) keys[key]();
    else if (key.length === 1 && isDown) run(byLetter(menus[menu].items, key));
    else if (key.length === 1 && byLetter(menus, key) >= 0) show(byLetter(menus, key), -1, true);
    // While the bar is open, keys without a meaning here end up here too, so the page doesn't act
    // on them.
    event.preventDefault();
    event.stopImmediatePropagation();
  }
  addEventListener('keydown', onKeyDown, true);
  addEventListener(
    'keyup',
    (event) => {
      if (event.key !== 'Alt' || !isAltAlone) return;
      event.preventDefault();
      menu < 0 ? show(0) : hide();
    },
    true,
  );

  root.addEventListener('mousedown', (event) => {
    event.preventDefault();
    // A row lies within its title, so closest finds the row first. Beside the titles the host
    // stands in, which has neither attribute. The values are texts, so "0" counts as present.
    const { dataset } = (event.target as Element).closest<HTMLElement>('[data-item], [data-menu]') ?? host;
    if (dataset.item) run(Number(dataset.item));
    else if (dataset.menu) show(Number(dataset.menu), -1, true);
  });
  // Outside the closed root, a click on the bar has the host as its target, so only clicks
  // elsewhere hide it.
  addEventListener('mousedown', (event) => menu >= 0 && event.target !== host && hide(), true);
  // Blur doesn't bubble, so this hears only the window itself losing focus.
  addEventListener('blur', hide);
}
