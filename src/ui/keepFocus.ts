import { sortBy } from 'es-toolkit';

/** ms in which a part that takes the focus itself has done so */
const patience = 150;

/**
 * A button may go with the row that it removes, and the next key would start at the top of the page. The same button of
 * the next row then has the focus, or what stands nearest. Rows that go by other ways need `useFocusInList`.
 */
export function keepFocus() {
  document.addEventListener(
    'click',
    ({ target, detail }) => {
      const button = target instanceof Element ? target.closest('button') : null;
      const area = button?.closest('main, [role=dialog]');
      if (!button || !area) return;
      const places: { part: Element; neighbours: Element[] }[] = [];
      for (let part: Element | null = button; part && part !== area; part = part.parentElement) {
        const { localName, nextElementSibling, previousElementSibling } = part;
        // Below the last row there is often a button that adds one: the row above it comes first.
        const isOther = (neighbour: Element) => neighbour.localName !== localName;
        const neighbours = [nextElementSibling, previousElementSibling].filter((neighbour) => neighbour !== null);
        places.push({ part, neighbours: sortBy(neighbours, [isOther]) });
      }

      // A dialog takes back the focus that was lost in it.
      const isLost = () => [document.body, area].includes(document.activeElement as Element);
      setTimeout(() => {
        if (button.isConnected || !area.isConnected || !isLost()) return;
        const gone = places.findLastIndex(({ part }) => !part.isConnected);
        const place = buttonsIn(places[gone].part).indexOf(button);
        for (const neighbour of places.slice(gone).flatMap(({ neighbours }) => neighbours)) {
          const buttons = neighbour.isConnected ? buttonsIn(neighbour) : [];
          // Only for a key, whose click has no count, the page may scroll.
          (buttons[place] ?? buttons[0])?.focus({ preventScroll: detail > 0 });
          if (!isLost()) return;
        }
      }, patience);
    },
    true,
  );
}

const buttonsIn = (part: Element) =>
  part instanceof HTMLButtonElement ? [part] : Array.from(part.querySelectorAll('button'));
