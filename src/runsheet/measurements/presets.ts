import { saveValue } from '../../api/edits/edits.ts';
import { pathOf } from '../../api/edits/record-path.ts';

const cornersOf = { Front: ['FL', 'FR'], Rear: ['RL', 'RR'] } as const;
export type Axle = keyof typeof cornersOf;

/** m */
const newParts = {
  disc: { hDisc: 0.026, hWall: 0.005 },
  pads: { hPadLTop: 0.0195, hPadLBottom: 0.0195, hPadRTop: 0.0195, hPadRBottom: 0.0195 },
  skid: 0.0052,
};

/** Value by value, so that everything else in the group stays as whoever else has entered it. */
function save(runSheetID: string, group: string, values: Record<string, number>) {
  for (const [member, value] of Object.entries(values)) {
    // What the server refuses shows with the other refused values.
    saveValue('UpdateRunsheetMutation', runSheetID, pathOf(`${group}.${member}`, group), value).catch(() => {});
  }
}

export function applyNewBrakePreset(runSheetID: string, part: 'disc' | 'pads', axle: Axle) {
  for (const corner of cornersOf[axle]) save(runSheetID, `brakePreRunMeasurements${corner}`, newParts[part]);
}

export const pointsOf: Record<Axle, number[]> = {
  Front: [1, 2, 3, 4, 5, 6, 7, 8],
  Rear: [9, 10, 11, 12, 13, 14, 15, 16],
};

export const applyNewSkidPreset = (runSheetID: string, points: readonly number[]) =>
  save(
    runSheetID,
    'skidPreRunMeasurements',
    Object.fromEntries(points.map((point) => [`point${point}`, newParts.skid])),
  );
