/*
 * Puts a report together as one HTML page that carries its own styles, fonts, plots and pictures.
 * The pages asked for in the settings are drawn one after another into sections; plots leave marks
 * in the text, which are swapped for drawings once all sections stand. Fonts are then chosen for
 * the finished text, and uploaded pictures go in last. The report object is shared by all these
 * steps: its plots and attachments are complete only when every page has been drawn.
 */
import { isInReport, type ReportPage } from '../../src/reports/config/report-config.ts';
import type { Stored } from '../store.ts';
import { breathe } from './breathe.ts';
import { hasBrowser } from './browser.ts';
import { fontsFor } from './fonts.ts';
import { type Content, html, trusted } from './markup.ts';
import { appendixPage } from './pages/appendix.ts';
import { bopPage } from './pages/bop.ts';
import { carSetupPage } from './pages/car-setup.ts';
import { issuesPage } from './pages/issues.ts';
import { kpiPage } from './pages/kpi.ts';
import { overviewPage } from './pages/overview.ts';
import { partsPage } from './pages/parts.ts';
import { runPlanPage } from './pages/run-plan.ts';
import { runsPage } from './pages/runs.ts';
import { sessionsPage } from './pages/sessions.ts';
import { weatherPage } from './pages/weather.ts';
import { withPictures } from './pictures.ts';
import { drawPlots, expectPlots } from './plots.ts';
import { dayOf, placeOf, type Report } from './report.ts';
import { reportStyle } from './style.ts';
import { section } from './table.ts';

type Draw = (report: Report) => readonly Content[] | Promise<readonly Content[]>;

/** In their order. */
const pages: Record<ReportPage, [title: string, draw: Draw]> = {
  overview: ['Overview', overviewPage],
  sessions: ['Sessions', sessionsPage],
  runInfo: ['Runs', runsPage],
  runPlan: ['Run Plan', runPlanPage],
  issues: ['Issues', issuesPage],
  parts: ['Parts', partsPage],
  bop: ['Balance of Performance', bopPage],
  carSetup: ['Car Setup', carSetupPage],
  kpi: ['Performance', kpiPage],
  weather: ['Weather', weatherPage],
  appendix: ['Appendix', appendixPage],
};

/** Nothing in a saved report may run or load anything either. */
const POLICY = "default-src 'none'; img-src data:; style-src 'unsafe-inline'; font-src data:";

/** The plots in their places; a note where there is nothing to draw them with. */
async function withPlots(body: string, { plots }: Report): Promise<string> {
  if (!plots.length) return body;
  if (!hasBrowser()) {
    const notice = html`<p class="notice">Plots are missing: the server needs Chromium, Chrome or Edge to draw them, and found none of them.</p>`;
    return plots.reduce((text, _, index) => text.replace(placeOf(index), () => notice.text), body);
  }
  const drawn = await drawPlots(plots);
  // The replacement is a function because patterns such as $& in a plain string would be filled
  // in, and a label in a drawing may contain them.
  return drawn.reduce((text, svg, index) => text.replace(placeOf(index), () => svg), body);
}

/** The report as a page that needs nothing else: it is shown in a frame, saved as one file, and printed. */
export async function reportPage(report: Report): Promise<string> {
  const { config } = report;
  // Asked of the settings, as report.plots is still empty before the pages are drawn.
  const mayHavePlots = isInReport(config.pageConfigs, 'kpi') || isInReport(config.pageConfigs, 'weather');
  if (mayHavePlots && hasBrowser()) expectPlots();
  const sections: Content[] = [];
  for (const name of Object.keys(pages) as ReportPage[]) {
    if (!isInReport(config.pageConfigs, name)) continue;
    const [title, draw] = pages[name];
    // Each page is awaited before the next begins: plots are numbered as they are pushed, and
    // attached PDFs keep the order in which they were read.
    sections.push(section(title, await draw(report)));
    // Meanwhile others save.
    await breathe();
  }
  const title = titleOf(report);
  // The plots must be in before fontsFor gets the body, so that the text in them counts too.
  const body = await withPlots(html`${head(report)}${sections}`.text, report);
  const page = html`<!doctype html>
<html lang="en"><head><meta charset="utf-8"><meta http-equiv="Content-Security-Policy" content="${POLICY}">
<title>${title}</title><style>${trusted(fontsFor(title + body))}${trusted(reportStyle())}</style></head>
<body>${trusted(body)}</body></html>`;
  return withPictures(page.text, report.context);
}

export const titleOf = ({ config, event }: Report) =>
  [config.reportTitle || 'Event Report', event.name].filter(Boolean).join(' · ');

/** From one day to another, without what both have in common. */
function daysOf({ event, sessions, timeZone }: Report): string {
  // Sessions are sorted by their start, so the first gives the beginning. The end is that of the
  // last one that has any. The event's own dates stand in for missing ones, and without any end
  // the beginning serves as both.
  const from = sessions[0]?.tSessionStart ?? event.tEventStart;
  const to = sessions.findLast(({ tSessionEnd }) => tSessionEnd)?.tSessionEnd ?? event.tEventEnd ?? from;
  if (!from) return '';
  const days = new Intl.DateTimeFormat('en-GB', { day: 'numeric', month: 'long', year: 'numeric', timeZone });
  // 1 May to 3 May 2026 becomes "1–3 May 2026". The instants are compared as text, which follows
  // time for ISO strings of the same form; an end before the beginning leaves only the first day.
  return from <= to ? days.formatRange(new Date(from), new Date(to)) : dayOf(from, timeZone);
}

function head(report: Report) {
  const { event, config, cars, name, store } = report;
  // Without a season both parts of the series are empty, and its line is left out of the header.
  const season = store.get('Season', event.seasonID);
  const series = [name('RaceSeries', season?.raceSeriesID), season?.name].filter(Boolean).join(' ');
  const people = (ids: readonly string[] | undefined) =>
    (ids ?? [])
      .map((id) => name('Person', id))
      .filter(Boolean)
      .join(', ');
  const carOf = ({ startNumber, color, driverIDs }: Stored): Content =>
    html`<div><dt>${color && html`<i class="car" style="background:${color}"></i>`}Car ${startNumber}</dt><dd>${people(driverIDs)}</dd></div>`;
  const facts: [string, string][] = [
    ['Track', name('Track', event.trackID)],
    ['Date', daysOf(report)],
    ['Event engineers', people(event.participantIDs)],
    [
      'Authors',
      (event.reportAuthors ?? [])
        .map((author: Stored) => author?.name)
        .filter(Boolean)
        .join(', '),
    ],
  ];
  // A fact with an empty text gets no entry. As name gives an empty string for a record that is
  // gone, a deleted track takes its label with it.
  return html`<header>
<div class="title"><div>
${series && html`<p class="series">${series}</p>`}<h1>${config.reportTitle || 'Event Report'}</h1><p class="event">${event.name}</p>
</div>${config.logo && html`<img class="logo" src="${config.logo}" alt="">`}</div>
<dl class="facts">${facts.map(([label, text]) => text && html`<div><dt>${label}</dt><dd>${text}</dd></div>`)}</dl>
${cars.length > 0 && html`<dl class="facts">${cars.map(carOf)}</dl>`}
</header>`;
}
