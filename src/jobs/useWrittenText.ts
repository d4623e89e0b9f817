import { useEffect, useRef } from 'react';
import { fetcher } from '../api/fetcher.ts';
import { GetAllJobsForAllJobsPageDocument } from '../api/generated/operations/GetAllJobsForAllJobsPage.ts';
import { logger } from '../frame/base/log.ts';
import { getUserID } from '../frame/base/loginChecks.ts';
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
  useEffect(() => {
    const person = getUserID();
    return () => {
      const written = latest.current?.trim();
      // The fields also go when somebody else signs in, who must not read it.
      if (written && getUserID() === person) void tellIfDeleted(jobID, written);
    };
  }, [jobID]);
}
