import type { ReportConfiguratorQuery, ReportConfiguratorRunSheetsQuery } from '../../api/generated/types.ts';
import type { PageConfigs, ReportConfig, ReportPage } from '../config/report-config.ts';

export type ReportEvent = NonNullable<ReportConfiguratorQuery['event']>;
export type ReportRunSheet = NonNullable<
  NonNullable<NonNullable<ReportConfiguratorRunSheetsQuery['runSheets']>['items']>[number]
>;

export interface ReportPageProps {
  event: ReportEvent;
  runSheets: readonly ReportRunSheet[];
  isLoadingRunSheets: boolean;
  reportConfig: ReportConfig;
  onChange: (reportConfig: ReportConfig) => void;
}

/** The configuration with these fields of one page changed. */
export const withPage = <Page extends ReportPage>(
  config: ReportConfig,
  page: Page,
  fields: Partial<PageConfigs[Page]>,
): ReportConfig => ({
  ...config,
  pageConfigs: { ...config.pageConfigs, [page]: { ...config.pageConfigs[page], ...fields } },
});

/** The notes that stay out of a page, after one was taken in or left out. */
export const toggledExclusion = (excluded: readonly string[], noteID: string, exclude: boolean) => [
  ...excluded.filter((id) => id !== noteID),
  ...(exclude ? [noteID] : []),
];
