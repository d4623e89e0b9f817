import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { SelectionContextProvider } from '../../frame/SelectionContext.tsx';
import { MainViewContainer } from './MainViewContainer.tsx';

/** Two views side by side: the left one with the program's own selection, the right one with another. */
export const RunComparePage = () => (
  <div className="-m-2 grid h-[calc(100%+16px)] grid-cols-1 gap-1 bg-line max-xl:auto-rows-fr xl:grid-cols-2 print:h-auto [&>div]:min-h-0 [&>div]:bg-page">
    <HiddenHeading />
    <MainViewContainer isRunCompare />
    <SelectionContextProvider secondary>
      <MainViewContainer isRunCompare />
    </SelectionContextProvider>
  </div>
);
