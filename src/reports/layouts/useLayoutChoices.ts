import { useEffect } from 'react';
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { queryClient } from '../../api/queryClient.ts';
import { savedLayoutName, useSavedLayouts } from '../../workspace/saved-layouts.ts';

/** The saved layouts that a page of the report can show, also those that were saved a moment ago beside it. */
export function useLayoutChoices(intendedFor: EnumFlexLayoutConfigIntendedFor) {
  const { data, isPending, isError } = useSavedLayouts(intendedFor);
  useEffect(() => {
    const readAgain = () =>
      void queryClient.invalidateQueries({ queryKey: ['GetFlexLayoutConfigForIntention', { intendedFor }] });
    window.addEventListener('loaded-flex-layout-changed', readAgain);
    return () => window.removeEventListener('loaded-flex-layout-changed', readAgain);
  }, [intendedFor]);
  const layouts = (data ?? []).filter(({ model }) => model);
  return {
    layouts,
    options: layouts.map((layout) => ({ label: savedLayoutName(layout), value: layout._id })),
    isLoading: isPending,
    isError,
  };
}
