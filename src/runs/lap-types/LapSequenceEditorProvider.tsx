import { createContext, type ReactNode } from 'react';

export const RaceSeriesContext = createContext<string | null | undefined>(undefined);

interface LapSequenceEditorProviderProps {
  raceSeriesID?: string | null;
  children: ReactNode;
}

/** Lap types below it are those of this race series, unless they are told another. */
export const LapSequenceEditorProvider = ({ raceSeriesID, children }: LapSequenceEditorProviderProps) => (
  <RaceSeriesContext value={raceSeriesID}>{children}</RaceSeriesContext>
);
