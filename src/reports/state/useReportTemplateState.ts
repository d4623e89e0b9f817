import { isEqual } from 'es-toolkit';
import { useCallback, useEffect, useEffectEvent, useMemo, useState } from 'react';
import { useGetReportTemplatesQuery } from '../../api/generated/operations/GetReportTemplates.ts';
import type { AllReportTemplateVars } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { logger } from '../../frame/base/log.ts';
import { showPrimaryNotification } from '../../frame/base/notifications.tsx';
import { useLocalStorage } from '../../frame/base/storage.ts';
import {
  defaultReportConfig,
  type PageConfigs,
  type ReportConfig,
  reportConfigSchema,
} from '../config/report-config.ts';
import { reportTemplateToPageConfigs } from '../templates/reportTemplateToPageConfigs.ts';
import { toReportTemplateRecord } from '../templates/template-record.ts';
import { noFilters, withFilters } from './report-filters.ts';
import { defaultsKey } from './useReportSelectedContestants.ts';

/** The pages of a template as they were loaded or saved last, and as they are now. */
interface Draft {
  templateID: string;
  opened: PageConfigs;
  pages: PageConfigs;
  /** What the list of templates still says of it after a save, until it is read again. */
  outdated?: PageConfigs;
}

/** What a template keeps of the pages: the rest may change without anything to save. */
export function keptOf(pages: PageConfigs) {
  const { bop, ...record } = toReportTemplateRecord(pages);
  const { selectedSessions, ...keptBop } = bop ?? {};
  return { ...record, bop: keptBop };
}
const isSameTemplate = (one: PageConfigs, other: PageConfigs) => one === other || isEqual(keptOf(one), keptOf(other));

const templatesOf = (data: { reportTemplates: { items: (AllReportTemplateVars | null)[] | null } | null }) =>
  present(data.reportTemplates?.items);

/**
 * Title, logo, file name and pages of the report: those of the chosen template, with what was changed since, or without
 * one the season's own defaults on this machine.
 */
export function useReportTemplateState(
  seasonID: string | null | undefined,
  selectedTemplateId: string,
  setSelectedTemplateId: (id: string) => void,
) {
  const { data: templates, isFetching, isError } = useGetReportTemplatesQuery(undefined, { select: templatesOf });
  const [stored, store] = useLocalStorage<ReportConfig>(
    seasonID ? defaultsKey(seasonID) : 'report-defaults.temp',
    defaultReportConfig,
    reportConfigSchema,
  );
  const template = templates?.find(({ _id }) => _id === selectedTemplateId);
  const loaded = useMemo(() => template && reportTemplateToPageConfigs(template), [template]);
  const [draft, setDraft] = useState<Draft>();

  const isOwn = !!draft && draft.templateID === selectedTemplateId;
  const isDirty = isOwn && !isSameTemplate(draft.pages, draft.opened);
  let current = isOwn ? draft : undefined;
  if (loaded && !isOwn) current = { templateID: selectedTemplateId, opened: loaded, pages: loaded };
  // What a colleague has saved in it shows, too, but never over what was changed here.
  else if (loaded && isOwn && !isDirty && loaded !== draft.outdated && !isSameTemplate(draft.opened, loaded))
    current = { ...draft, opened: loaded, pages: loaded };
  if (current !== draft && current) setDraft(current);

  const storeDefault = useCallback(
    (change: Partial<ReportConfig>) =>
      store((before) => ({ ...(before ?? defaultReportConfig), ...change, selectedContestants: [] })),
    [store],
  );

  const goOnWithout = useEffectEvent(() => {
    logger.log(`Template ${selectedTemplateId} not found, falling back to local storage`);
    if (isDirty && draft) storeDefault({ pageConfigs: draft.pages });
    showPrimaryNotification(
      `The chosen report template has been deleted. ${isDirty ? 'Your settings go on without a template.' : 'The report goes on without one.'}`,
    );
    setSelectedTemplateId('');
  });
  // A list that is being read again may know it.
  const isGone = !!selectedTemplateId && !!templates && !isFetching && !isError && !template;
  useEffect(() => {
    if (isGone) goOnWithout();
  }, [isGone]);

  const { pageConfigs: defaultPages } = stored;
  const pageConfigs = useMemo(
    () => withFilters(current?.pages ?? defaultPages, noFilters),
    [current?.pages, defaultPages],
  );
  return {
    selectedTemplateId,
    templates,
    template,
    /** The chosen template is on its way. */
    isLoading: !!selectedTemplateId && !current && !isGone,
    pageConfigs,
    isDirty,
    /** The pages as the template had them when they were read or saved last. */
    opened: current?.opened,
    ...(selectedTemplateId
      ? {
          reportTitle: template?.reportTitle ?? null,
          downloadFilenameFormat: template?.downloadFilenameFormat ?? null,
          logo: template?.logo ?? null,
        }
      : {
          reportTitle: stored.reportTitle,
          downloadFilenameFormat: stored.downloadFilenameFormat,
          logo: stored.logo,
        }),
    updatePageConfigs(pages: PageConfigs) {
      if (!selectedTemplateId) storeDefault({ pageConfigs: pages });
      else setDraft((now) => now && { ...now, pages });
    },
    updateLogo: (logo: string | null) => storeDefault({ logo }),
    loadTemplate(id: string) {
      setDraft(undefined);
      setSelectedTemplateId(id);
    },
    reloadCurrentTemplate: () => setDraft(undefined),
    /** The server now has these pages in the template. What was changed since, or another one chosen meanwhile, stays. */
    keepSaved(id: string, pages: PageConfigs) {
      setDraft((now) => (now?.templateID === id ? { ...now, opened: pages, outdated: loaded } : now));
    },
    /** A new template has these pages, and is the chosen one from now on. */
    takeAsSaved(id: string, pages: PageConfigs) {
      setDraft({ templateID: id, opened: pages, pages });
      setSelectedTemplateId(id);
    },
  };
}

export type ReportTemplateState = ReturnType<typeof useReportTemplateState>;
