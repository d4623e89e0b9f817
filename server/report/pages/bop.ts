/*
 * Puts together the pages on the balance of performance. bopPage first draws the tabs of a chosen
 * layout through bopPanels, then goes through the sessions in turn, each with a table from limits
 * and its file as a picture or an attachment. The cars of one session are kept for the next, so
 * the marks depend on the order in which the sessions arrive.
 */
import { BopFieldLabelConfig } from '../../../src/domain/bop-fields.ts';
import type { Fields } from '../../store.ts';
import { ask } from '../ask.ts';
import { type Content, html } from '../markup.ts';
import type { Report } from '../report.ts';
import { block, type Column, table } from '../table.ts';
import { bopPanels } from './bop-panels.ts';
import { tabsOf } from './kpi.ts';

type Field = keyof typeof BopFieldLabelConfig;

/** These name the car, or have no place in a table. */
const named: readonly string[] = ['_id', 'carSpec', 'make', 'pEngineBoost', 'highlightColour'];

/** Many a model is called by its maker already. */
const nameOf = ({ make, carSpec }: Fields): string =>
  carSpec?.startsWith(make ?? '') ? carSpec : [make, carSpec].filter(Boolean).join(' ');

/** What a session allows each kind of car, with a mark at what has changed since the one before. */
function limits(cars: readonly Fields[], before: readonly Fields[] | undefined) {
  // A field gets a column as soon as one car has a value for it. Zero is a value; null, undefined
  // and an empty text are not.
  const filled = (Object.keys(BopFieldLabelConfig) as Field[]).filter(
    (field) => !named.includes(field) && cars.some((car) => car[field] != null && car[field] !== ''),
  );
  const columns: Column<Fields>[] = [
    {
      head: 'Car',
      kind: 'name',
      show: (car) =>
        html`${car.highlightColour && html`<i class="car" style="background:${car.highlightColour}"></i>`}${nameOf(car)}`,
    },
    ...filled.map((field): Column<Fields> => {
      const { label, unit }: { label: string; unit?: string } = BopFieldLabelConfig[field];
      return {
        head: label,
        unit,
        kind: 'figure',
        show(car) {
          // Cars are matched by carSpec. One that was not there before gets no marks, and neither
          // does any car of the first session.
          const last = before?.find(({ carSpec }) => carSpec === car.carSpec);
          // Any difference counts, up or down: 1250 followed by 1255 marks the 1255.
          return last && last[field] !== car[field] ? html`<mark>${car[field]}</mark>` : car[field];
        },
      };
    }),
  ];
  // The column with the car is not counted: nine fields still have the usual look, ten are dense.
  return table(columns, [{ rows: cars }], filled.length > 9 ? 'dense' : undefined);
}

/** The balance of performance of the chosen sessions, and its files. */
export async function bopPage(report: Report): Promise<Content[]> {
  const { context, store, bopSessionIDs, config, attach, picture } = report;
  const { active, bopFileOnly, layout } = config.pageConfigs.bop;
  const contents: Content[] = [];
  if (!bopFileOnly && layout)
    for (const { name, config, component } of tabsOf(layout.model.layout as object))
      if (bopPanels[component]) contents.push(block(name, await bopPanels[component](report, config)));
  // The panels above do not depend on this switch; it governs the blocks of the sessions below.
  if (!active) return contents;

  const { sessions } = await ask(context, 'GetBopForTrackerTable', { sessionIds: bopSessionIDs });
  let before: Fields[] | undefined;
  for (const { _id, name, bop } of sessions?.items ?? []) {
    if (!bop) continue;
    const cars: Fields[] = (bop.carBop ?? []).filter(Boolean);
    // With a layout, or when only files are wanted, a session adds nothing but its file.
    const parts: Content[] = bopFileOnly || layout || !cars.length ? [] : [limits(cars, before)];
    // Kept even when no table is drawn. A session without limits never gets here, so the next one
    // is compared with the last that had some.
    before = cars;
    const [{ bopFile }] = store.where('Bop', 'sessionID', _id);
    // The field may hold the file's record or just its ID.
    const file = store.get('File', bopFile?._id ?? bopFile);
    const shown = file && picture(`/upload/file/download/${file._id}`);
    // A file that can be had as a picture is shown in place, any other is attached. Each is
    // awaited before the next session, so attachments are made in the order of the sessions.
    if (shown) parts.push(html`<img class="document" src="${shown}" alt="${file?.name}">`);
    else if (file) parts.push(await attach(file));
    if (parts.length) contents.push(block([name, bop.name].filter(Boolean).join(' · '), parts));
  }
  return contents;
}
