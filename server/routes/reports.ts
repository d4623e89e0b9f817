import { Refusal, type Route, readJson } from '../exchange.ts';
import { reportPage } from '../report/page.ts';
import { sectionsOf } from '../report/sections.ts';
import type { Fields } from '../store.ts';

const IS_PICTURE = /^data:image\/[a-z+]+;base64,[\w+/=]+$/;

/** The report of an event: a page for the preview, a PDF for "download-print". */
export const answerReports: Route = async ([eventID, mode], request, response, context) => {
  const event = context.store.get('Event', eventID);
  if (!event) throw new Refusal(404, 'This event does not exist any more');
  const { reportConfig } = await readJson<{ reportConfig?: Fields }>(request);
  if (!reportConfig?.pageConfigs) throw new Refusal(400, 'There is no report configuration in this request.');
  const sections = sectionsOf(context, event, reportConfig);
  const title = String(reportConfig.reportTitle || 'Event Report');
  const subtitle = [event.name, context.store.get('Track', event.trackID)?.name].filter(Boolean).join(', ');
  if (mode === 'download-print') {
    // Half a second to load, and few reports end as one.
    const { reportPdf } = await import('../report/pdf.ts');
    response.writeHead(200, { 'content-type': 'application/pdf' }).end(reportPdf(title, subtitle, sections));
    return;
  }
  const logo = IS_PICTURE.test(reportConfig.logo ?? '') ? reportConfig.logo : undefined;
  response
    .writeHead(200, { 'content-type': 'text/html; charset=utf-8' })
    .end(reportPage(title, subtitle, logo, sections));
};
