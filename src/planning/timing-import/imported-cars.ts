/** A lap as a timing file tells it. Times are in seconds. */
export interface ImportedLap {
  /** Not-a-number where the file has none. */
  NLapSession: number;
  /** 999 where the file has none. */
  tLapMax: number;
  tSectorsTiming: (number | null)[];
  BPitIn: boolean;
  BPitOut: boolean;
  /** The end of the lap; an invalid date where the file has none. */
  tDay: Date;
  /** From 1 in its run */
  NLapRun: number;
  /** From 2 for laps of one car that nothing else tells apart. */
  twin?: number;
}

export interface ImportedRun {
  NRun: number;
  laps: readonly ImportedLap[];
}

export interface ImportedCar {
  /** As the file writes it: "07" is another car than "7". */
  startNumber: string;
  runs: readonly ImportedRun[];
  /** Lines that the file has once more, character by character. They were left out. */
  repeated?: number;
}

/** A lap keeps it through every move. */
export function importedLapId({ NLapSession, tDay, tLapMax, twin }: ImportedLap): string {
  const [known = tLapMax] = [NLapSession, tDay.getTime()].filter((value) => !Number.isNaN(value));
  return `lap-${known}${twin ? `#${twin}` : ''}`;
}
