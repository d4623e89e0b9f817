/*
 * Shows the generated report in a frame and offers it as HTML and PDF. The configuration first
 * passes through useNewestLayouts, and the preview is made from the result. The HTML download
 * reuses the page already on show, while the PDF is requested separately when its button is
 * pressed. Buttons, messages and the loading overlay follow from the state of the preview.
 */
import { useState } from 'react';
import { useConnection } from '../../api/connection.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { logger } from '../../frame/base/log.ts';
import { showFailure } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { Download, Printer } from '../../ui/icons.ts';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useNewestLayouts } from '../layouts/useNewestLayouts.ts';
import type { ReportPageProps } from '../pages/page-props.ts';
import { requestReport } from './requestReport.ts';
import { downloadName, resolveReportFilename } from './resolveReportFilename.ts';
import { useReportPreview } from './useReportPreview.ts';

/** The report as it will be, and its downloads. */
export function ReportPreviewPage({ event, reportConfig }: Pick<ReportPageProps, 'event' | 'reportConfig'>) {
  const { newestConfig, isReading } = useNewestLayouts(reportConfig);
  // The last argument tells whether the layouts have been read. The PDF request takes the same
  // newestConfig, so both are asked for with the same configuration.
  const preview = useReportPreview(event._id, newestConfig, !isReading);
  const { url, page, isLoading, isError, isFirstLoad } = preview;
  // Changes just the text of the loading indicator; the buttons do not depend on it.
  const isServerAway = useConnection() === 'lost';
  const [isPrinting, setPrinting] = useState(false);
  // Both url and page are needed, as the frame shows the one and the HTML download writes the
  // other. While a new preview loads, an existing url stays on show under the overlay, but the
  // buttons are disabled, so nobody downloads a page that is about to be replaced.
  const isReady = !isFirstLoad && !isLoading && !isError && !!url && !!page;
  // A function, so the name is worked out at the click from the current title and event. Both
  // downloads use it and differ in the extension.
  const nameNow = () =>
    resolveReportFilename(reportConfig.downloadFilenameFormat, {
      title: reportConfig.reportTitle,
      series: event.season?.raceSeries?.name,
      season: event.season?.name,
      event: event.name,
      track: event.track?.name,
      eventType: event.eventType,
    });

  async function print() {
    // Disables the PDF button and shows its progress, so a second click starts no second request.
    setPrinting(true);
    // Resolved once before the wait, so the name sent to the server and the name of the downloaded
    // file rest on the same value, even if the title is edited meanwhile.
    const resolvedReportFilename = nameNow();
    try {
      const pdf = await requestReport({
        eventID: event._id,
        reportConfig: newestConfig,
        mode: 'download-print',
        resolvedReportFilename,
      });
      downloadFile(downloadName(resolvedReportFilename, '.pdf'), pdf, pdf.type);
    } catch (error) {
      // The failure ends here: it is logged and shown, and print does not reject because of it.
      // The button's click handler can therefore ignore the returned promise.
      logger.error('The PDF of the report failed', error);
      showFailure('PDF report generation failed. Please try again.', reasonOf(error));
    }
    // Reached after success and after a caught failure alike; without it the PDF button would stay
    // disabled.
    setPrinting(false);
  }

  return (
    <div className="flex h-full flex-col gap-2">
      <div className="flex justify-end gap-2">
        <Button
          icon={Download}
          disabled={!isReady}
          toolTip={isReady ? 'Downloads the generated preview as an HTML file.' : undefined}
          onClick={() => page && downloadFile(downloadName(nameNow(), '.html'), page, page.type)}
        >
          {isReady ? 'Download HTML' : 'Generate HTML'}
        </Button>
        <Button
          primary
          icon={Printer}
          disabled={!isReady || isPrinting}
          isLoading={isPrinting}
          toolTip={isReady ? 'Generates the report on the server, then downloads it as PDF.' : undefined}
          onClick={() => void print()}
        >
          Generate & Download PDF
        </Button>
      </div>
      {preview.hasRefusedText && (
        <WarningMessage
          level="yellow"
          condensed
          isFullWidth
          text="A text that you have written is not saved, so this report doesn't have it. Its note asks what to do."
        />
      )}
      <div className="relative min-h-0 flex-1">
        {isError && !isLoading ? (
          <WarningMessage text="Error Loading Report" classNames="gap-2">
            <span>{reasonOf(preview.error)}</span>
            <Button onClick={() => void preview.readAgain()}>Try again</Button>
          </WarningMessage>
        ) : url ? (
          // What others have written must neither run here nor read anything of this page.
          <iframe
            title="Preview of the report"
            src={url}
            sandbox=""
            className="size-full border border-line bg-white"
          />
        ) : (
          !isLoading &&
          !isFirstLoad && <WarningMessage text="No Error, but also got no Data. Please contact Support." />
        )}
        {(isLoading || isFirstLoad) && (
          <div className="absolute inset-0 grid place-items-center bg-page/60">
            <LoadingIndicator text={isServerAway ? 'Waiting for the server' : 'Loading report'} />
          </div>
        )}
      </div>
    </div>
  );
}
