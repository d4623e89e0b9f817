import type { ComponentProps } from 'react';
import { HiddenHeading } from '../frame/HiddenHeading.tsx';
import { DataState } from '../ui/DataState.tsx';

/** `DataState` in place of a whole page, whose own heading only comes with its record. */
export const RecordState = (state: ComponentProps<typeof DataState>) => (
  <>
    {(state.data !== undefined || state.isError) && <HiddenHeading />}
    <DataState {...state} />
  </>
);
