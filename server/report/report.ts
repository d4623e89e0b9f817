import { statSync } from 'node:fs';
import { join } from 'node:path';
import { convertUtcToLocalTime } from '../../src/domain/zones.ts';
import { TRACK_ZONE } from '../../src/reports/config/report-columns.ts';
import type { ReportConfig } from '../../src/reports/config/report-config.ts';
import type { Context } from '../context.ts';
import { isSeen, type Reader, readerOf } from '../limits.ts';
import { inOrder } from '../list.ts';
import type { Stored } from '../store.ts';
import { type Attachment, readAttachment } from './attachments.ts';
import { type Content, html, trusted } from './markup.ts';
import { sourceOf } from './pictures.ts';
import { legend, type Plot } from './plots.ts';

/** What all pages of a report know of its event. */
export interface Report {
  context: Context;
  /** Only what the person who asks may see. */
  store: Reader;
  event: Stored;
  config: ReportConfig;
  /** By their start. */
  sessions: readonly Stored[];
  /** The chosen contestants; all of the event without a choice. */
  cars: readonly Stored[];
  /** Whether it is about this contestant. */
  covers(contestantID: string): boolean;
  /** Those of the chosen cars, session by session. */
  runs: readonly Stored[];
  /** The track's own. */
  timeZone: string;
  /** A value of a record; nothing for a record that is gone. */
  name(collection: string, id: string | undefined, field?: string): string;
  /** "3 May 2026, 14:05" on the clock of the track, or of another zone. */
  time(instant: string | undefined, zone?: string): string;
  clock(instant: string | undefined, zone?: string): string;
  /** Whose balance of performance it shows. */
  bopSessionIDs: readonly string[];
  /** The place of a plot, which is drawn when all pages are put together. */
  plot(plot: Plot): Content;
  plots: readonly Plot[];
  /** Adds the pages of an uploaded PDF to the end of the printed report, and says so. */
  attach(file: Stored): Promise<Content>;
  attachments: readonly Attachment[];
  /** The source of an uploaded picture, which becomes a part of the page; nothing for what lies elsewhere. */
  picture(address: string): string | undefined;
}

/** A photograph may have some megabytes, but a report with a film in it could not be sent to anybody. */
const MAX_PICTURE = 30 * 2 ** 20;

function uploadedPicture({ store, files }: Context, address: string): string | undefined {
  const [, id] = /\/upload\/file\/download\/([\w-]+)$/.exec(address) ?? [];
  const file = id && store.get('File', id);
  if (!file || !files || !/^image\/[\w.+-]+$/.test(file.mimeType)) return undefined;
  // Somebody may have cleaned up the folder.
  const size = statSync(join(files, file._id), { throwIfNoEntry: false })?.size;
  return size && size <= MAX_PICTURE ? sourceOf(file._id) : undefined;
}

export function openReport(context: Context, event: Stored, config: ReportConfig): Report {
  const store = readerOf(context);
  const timeZone: string = store.get('Track', event.trackID)?.timeZone || 'UTC';
  const sessions = inOrder(store.where('Session', 'eventID', event._id), 'tSessionStart');
  const chosen = config.selectedContestants;
  const covers = (id: string) =>
    (!chosen.length || chosen.includes(id)) && isSeen(context, 'RunSheet', { contestantID: id });
  const cars = inOrder(
    (event.contestants ?? []).flatMap(({ _id, ...atEvent }: Stored) => {
      const contestant = covers(_id) && store.get('Contestant', _id);
      return contestant ? [{ ...contestant, driverIDs: atEvent.driverIDs ?? contestant.driverIDs }] : [];
    }),
    'startNumber',
  ) as Stored[];
  const runs = sessions.flatMap(({ _id }) =>
    inOrder(
      store.where('RunSheet', 'sessionID', _id).filter(({ contestantID }) => covers(contestantID)),
      'NRunTiming',
    ),
  );

  const plots: Plot[] = [];
  const attachments: Attachment[] = [];
  const { selectedSessions } = config.pageConfigs.bop;

  const inZone = (zone: string | undefined) => (!zone || zone === TRACK_ZONE ? timeZone : zone);
  const clock = (instant: string | undefined, zone?: string) =>
    convertUtcToLocalTime(instant, inZone(zone)).slice(11, 16);
  return {
    context,
    store,
    event,
    config,
    sessions,
    cars,
    covers,
    runs,
    timeZone,
    clock,
    name: (collection, id, field = 'name') => store.get(collection, id ?? '')?.[field] ?? '',
    time: (instant, zone) => (instant ? `${dayOf(instant, inZone(zone))}, ${clock(instant, zone)}` : ''),
    picture: (address) => uploadedPicture(context, address),
    bopSessionIDs:
      selectedSessions.source === 'explicit' ? selectedSessions.sessionIds : sessions.map(({ _id }) => _id),
    plots,
    attachments,
    plot: (plot) =>
      html`<figure>${plot.hasLegend && legend(plot.plotData)}${trusted(placeOf(plots.push(plot) - 1))}</figure>`,
    async attach({ _id, name, mimeType }) {
      const path = context.files && mimeType === 'application/pdf' && join(context.files, _id);
      const attachment = path ? await readAttachment(path) : 'it is no PDF';
      if (typeof attachment === 'string')
        return html`<p class="notice">${name} can't be joined to the report: ${attachment}.</p>`;
      attachments.push(attachment);
      const { count } = attachment;
      return html`<p>${name}: ${count === 1 ? 'its page stands' : `its ${count} pages stand`} at the end of the PDF.</p>`;
    },
  };
}

/** What stands for a plot until it is drawn. No text of a person can look like this. */
export const placeOf = (index: number) => `<!--plot ${index}-->`;

/** "3 May 2026" */
export const dayOf = (instant: string, timeZone: string) =>
  new Intl.DateTimeFormat('en-GB', { day: 'numeric', month: 'long', year: 'numeric', timeZone }).format(
    new Date(instant),
  );

/** "03/05/2026" */
export const shortDayOf = (instant: string, timeZone: string) =>
  new Intl.DateTimeFormat('en-GB', { dateStyle: 'short', timeZone }).format(new Date(instant));

/** Those that are named; all where nothing is. */
export const only = <Item extends { _id: string }>(
  items: readonly Item[],
  ids: readonly string[] | null | undefined,
) => (ids?.length ? items.filter(({ _id }) => ids.includes(_id)) : items);

// Numbers stand without their units, which the heads of the tables name.
const figure = (value: number | undefined, decimals: number) => (value == null ? '' : value.toFixed(decimals));
export const celsius = (kelvin: number | undefined) => figure(kelvin && kelvin - 273.15, 1);
export const kilograms = (value: number | undefined) => figure(value, 1);
export const kilometres = (metres: number | undefined) => figure(metres && metres / 1000, 1);
