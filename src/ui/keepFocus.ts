/** ms in which a part that takes the focus itself has done so */
const patience = 150;

/**
 * A button may go with the row that it removes, and the next key would start at the top of the page. The same button of
 * the next row then has the focus, or what stands nearest.
 */
export function keepFocus() {
  document.addEventListener(
    'click',
    ({ target, detail }) => {
      const button = target instanceof Element ? target.closest('button') : null;
      const area = button?.closest('main, [role=dialog]');
      if (!button || !area) return;
      const places: { part: Element; neighbours: (Element | null)[] }[] = [];
      for (let part: Element | null = button; part && part !== area; part = part.parentElement)
        places.push({ part, neighbours: [part.nextElementSibling, part.previousElementSibling] });

      setTimeout(() => {
        if (button.isConnected || !area.isConnected || document.activeElement !== document.body) return;
        const gone = places.findLastIndex(({ part }) => !part.isConnected);
        const place = buttonsIn(places[gone].part).indexOf(button);
        for (const neighbour of places.slice(gone).flatMap(({ neighbours }) => neighbours)) {
          const buttons = neighbour?.isConnected ? buttonsIn(neighbour) : [];
          // Only for a key, whose click has no count, the page may scroll.
          (buttons[place] ?? buttons[0])?.focus({ preventScroll: detail > 0 });
          if (document.activeElement !== document.body) return;
        }
      }, patience);
    },
    true,
  );
}

const buttonsIn = (part: Element) =>
  part instanceof HTMLButtonElement ? [part] : Array.from(part.querySelectorAll('button'));
