import { useEffect, useRef } from 'react';
import { fetcher } from '../api/fetcher.ts';
import { GetAllJobsForAllJobsPageDocument } from '../api/generated/operations/GetAllJobsForAllJobsPage.ts';
import { logger } from '../frame/base/log.ts';
import { showQuestionNotification } from '../frame/base/notifications.tsx';

async function tellIfDeleted(jobID: string, text: string) {
  try {
    const { jobs } = await fetcher(GetAllJobsForAllJobsPageDocument, { filter: { _id: jobID } })();
    if (jobs?.items?.length) return;
    const copy = () => void navigator.clipboard?.writeText(text);
    showQuestionNotification(`The job was deleted while you were writing: "${text}"`, 'Copy my text', copy);
  } catch (error) {
    logger.error('Whether a job still exists could not be read', error);
  }
}

/** When a colleague deletes a job, its fields go. Whoever was writing in one gets the text back. */
export function useWrittenText(jobID: string, text: string | undefined) {
  const latest = useRef(text);
  latest.current = text;
  useEffect(
    () => () => {
      const written = latest.current?.trim();
      if (written) void tellIfDeleted(jobID, written);
    },
    [jobID],
  );
}
