/*
 * Posts a report configuration to the server and hands back the body of the answer as a Blob.
 */
import { getAccess } from '../../api/endpoints.ts';
import type { ReportConfig } from '../config/report-config.ts';

interface ReportRequest {
  eventID: string;
  reportConfig: ReportConfig;
  mode: 'preview' | 'download-print';
  /**
   * Travels in the body beside reportConfig; JSON.stringify leaves it out when undefined.
   */
  resolvedReportFilename?: string;
  signal?: AbortSignal;
}

/** The finished report: a page, or a PDF for "download-print". */
export async function requestReport({ eventID, mode, signal, ...body }: ReportRequest): Promise<Blob> {
  const { server, token } = getAccess();
  const response = await fetch(server.report({ eventId: eventID, mode }), {
    method: 'POST',
    headers: { authorization: token ?? '', 'content-type': 'application/json' },
    body: JSON.stringify(body),
    signal,
  });
  // fetch resolves for error statuses too, so without this the text of a failure would pass for a
  // report.
  if (!response.ok) throw new Error(await response.text());
  return response.blob();
}
