import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import type { OverviewData } from '../data/overview-data.ts';
import { useOverviewDataByIntention } from '../useOverviewDataByIntention.ts';

/** One value of the data of the page that the panel stands in */
export const useTreeOverview = <Value>(select: (data: OverviewData) => Value) =>
  useOverviewDataByIntention(
    useFlexLayoutContext((layout) => layout.intendedFor),
    select,
  );
