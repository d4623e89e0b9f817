import type { Page } from './browser.ts';

/**
 * Runs in the page. Paper repeats nothing of a table but its head, so each group of a long one becomes a table within
 * it, with its name as the head. They keep the breadths that the columns have together.
 */
const nest = `() => {
  for (const table of document.querySelectorAll('table.data:not(.short, .bop):has(.group)')) {
    const width = table.getBoundingClientRect().width + 'px';
    const columns = document.createElement('colgroup');
    for (const cell of table.tHead.rows[0].cells) {
      const column = document.createElement('col');
      column.style.width = cell.getBoundingClientRect().width + 'px';
      columns.append(column);
    }
    for (const body of [...table.tBodies]) {
      const group = document.createElement('table');
      group.className = table.className;
      group.append(columns.cloneNode(true));
      group.createTHead().append(body.rows[0]);
      group.createTBody().append(...body.rows);
      const place = body.insertRow().insertCell();
      place.colSpan = columns.children.length;
      place.className = 'groups';
      place.append(group);
    }
    table.prepend(columns);
    for (const { style } of [table, ...table.querySelectorAll('table')]) Object.assign(style, { tableLayout: 'fixed', width });
  }
}`;

/** px: the breadth of the text on paper */
const width = 1024;

export async function repeatGroups({ send }: Page) {
  await send('Emulation.setDeviceMetricsOverride', { width, height: 700, deviceScaleFactor: 1, mobile: false });
  // Paper has no scroll bar that takes some of it.
  await send('Emulation.setScrollbarsHidden', { hidden: true });
  await send('Emulation.setEmulatedMedia', { media: 'print' });
  const { exceptionDetails } = await send('Runtime.evaluate', {
    expression: `document.fonts.ready.then(${nest})`,
    awaitPromise: true,
  });
  if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
}
