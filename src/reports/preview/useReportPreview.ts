import { useIsMutating, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { useOpenValues } from '../../api/edits/edits.ts';
import { logger } from '../../frame/base/log.ts';
import type { ReportConfig } from '../config/report-config.ts';
import { requestReport } from './requestReport.ts';

/** The server must know what was written last. Of some texts it never will, until their author has decided. */
function useWriting(eventID: string | undefined) {
  const changes = useIsMutating({
    predicate: ({ options }) => `${options.mutationKey?.[0]}`.startsWith('report_update'),
  });
  const texts = [...useOpenValues('UpdateReportNoteMutation'), ...useOpenValues('UpdateDebriefMutation')];
  return {
    isWriting: changes > 0 || texts.some(({ refusal }) => !refusal),
    hasRefusedText: texts.some(({ id, refusal }) => id === eventID && !!refusal),
  };
}

/** The report as a page, and its address for a frame. The one before shows until the next is there. */
export function useReportPreview(eventID: string | undefined, reportConfig: ReportConfig, isEnabled = true) {
  const [isMounted, setMounted] = useState(false);
  useEffect(() => setMounted(true), []);
  const { isWriting, hasRefusedText } = useWriting(eventID);
  const cache = useQueryClient();
  const queryKey = ['reportPdf', eventID, JSON.stringify({ reportConfig }), 'preview'];
  const isReady = isEnabled && !!eventID && isMounted && !isWriting;
  const { data, error, isFetching, isError, isFetchedAfterMount, refetch } = useQuery<Blob>({
    queryKey,
    enabled: isReady,
    retry: false,
    staleTime: 0,
    // A page of some megabytes, which no storage takes.
    meta: { isNotStored: true },
    placeholderData: (before, query) => (query?.queryKey[1] === eventID ? before : undefined),
    async queryFn({ signal }) {
      try {
        const page = await requestReport({ eventID: eventID ?? '', reportConfig, mode: 'preview', signal });
        // Each changed setting makes another one.
        cache.removeQueries({ queryKey: ['reportPdf'], type: 'inactive' });
        // A frame with another page begins at its top, so whoever reads keeps theirs where nothing has changed.
        const shown = cache.getQueryData<Blob>(queryKey);
        return shown && (await shown.text()) === (await page.text()) ? shown : page;
      } catch (error) {
        if (!signal.aborted) logger.error('The preview of the report failed', error);
        throw error;
      }
    },
  });

  const [url, setUrl] = useState<string>();
  useEffect(() => {
    if (!data) return;
    const next = URL.createObjectURL(data);
    setUrl(next);
    return () => URL.revokeObjectURL(next);
  }, [data]);
  const [isFirstLoad, setFirstLoad] = useState(true);
  if (isFirstLoad && isFetchedAfterMount && !isFetching) setFirstLoad(false);
  const isLoading = isFetching || isWriting;
  return { url, page: data, isLoading, isError, isFirstLoad, error, readAgain: refetch, hasRefusedText };
}
