/*
 * Turns a stored event and the report configuration from the request body into an HTML page, or
 * into a PDF printed from that same page. The event and the configuration are checked first, so
 * that a bad request is refused before the report modules are loaded.
 */
import { faultOf, reportConfigSchema } from '../../src/reports/config/report-config.ts';
import { Refusal, type Route, readJson } from '../exchange.ts';
import { readerOf } from '../limits.ts';

/** The report of an event: a page for the preview, a PDF for "download-print". */
export const answerReports: Route = async ([eventID, mode], request, response, context) => {
  const event = readerOf(context).get('Event', eventID);
  if (!event) throw new Refusal(404, 'This event does not exist any more');
  const { reportConfig } = await readJson<{ reportConfig?: unknown }>(request, context);
  // safeParse returns the error instead of throwing it, so the sender gets a 400 that names the
  // fault.
  const { data: config, error } = reportConfigSchema.safeParse(reportConfig);
  if (error) throw new Refusal(400, `This report configuration can't be used: ${faultOf(error)}`);

  // Half a second to load, and few servers are asked for a report at once.
  const [{ openReport }, { reportPage, titleOf }, { hasBrowser }, { printReport }] = await Promise.all([
    import('../report/report.ts'),
    import('../report/reportPage.ts'),
    import('../report/browser.ts'),
    import('../report/printReport.ts'),
  ]);
  const isPrinted = mode === 'download-print';
  // Only printing needs a browser, so the preview works without one. Asking before the report is
  // opened spares that work.
  if (isPrinted && !hasBrowser())
    throw new Refusal(501, 'The server needs Chromium, Chrome or Edge to make a PDF, and found none of them.');
  const report = openReport(context, event, config);
  const page = await reportPage(report);
  if (!isPrinted) return void response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(page);
  const { finishReport } = await import('../report/attachments.ts');
  // The PDF is complete before the headers are written, so a failed print doesn't leave a
  // half-sent 200.
  const pdf = await finishReport(await printReport(page, titleOf(report)), report.attachments);
  response.writeHead(200, { 'content-type': 'application/pdf' }).end(pdf);
};
