import { createContext } from 'react';

/** Whether nobody drives in the run of a lap table any more: laps that nobody drove take nothing then. */
export const RunClosedContext = createContext(false);
