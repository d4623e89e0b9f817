import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { MainViewContainer } from './MainViewContainer.tsx';

/** Fills the window up to its edges, which the frame keeps free elsewhere. */
export const RunSheetsPage = () => (
  <div className="-m-2 h-[calc(100%+16px)] print:h-auto">
    <HiddenHeading />
    <MainViewContainer />
  </div>
);
