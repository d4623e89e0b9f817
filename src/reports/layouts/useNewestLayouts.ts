import { useMemo } from 'react';
import { useSavedLayouts } from '../../workspace/saved-layouts.ts';
import type { PageConfigs, ReportConfig } from '../config/report-config.ts';

type Layout = PageConfigs['kpi']['layout'];

/** As they are saved now. What a page holds is a copy from when the layout was chosen, for the case that it is gone. */
export function useNewestLayouts(config: ReportConfig) {
  const { data: ofKpi, isPending: isReadingKpi } = useSavedLayouts('REPORT');
  const { data: ofBop, isPending: isReadingBop } = useSavedLayouts('BOP');
  const newestConfig = useMemo((): ReportConfig => {
    const newest = (layout: Layout, saved: typeof ofKpi): Layout => {
      const model = layout && saved?.find(({ _id }) => _id === layout._id)?.model;
      return model ? { _id: layout._id, model } : layout;
    };
    const { bop, kpi } = config.pageConfigs;
    return {
      ...config,
      pageConfigs: {
        ...config.pageConfigs,
        kpi: { ...kpi, layout: newest(kpi.layout, ofKpi) },
        bop: { ...bop, layout: newest(bop.layout, ofBop) },
      },
    };
  }, [config, ofKpi, ofBop]);
  const { bop, kpi } = config.pageConfigs;
  return { newestConfig, isReading: (!!kpi.layout && isReadingKpi) || (!!bop.layout && isReadingBop) };
}
