import { saveValue, saveValues, takeListed } from '../../api/edits/edits.ts';
import type { Path } from '../../api/edits/record-path.ts';

/** The figures are kept as they are typed: each team has its own units for its blankets. */
interface HeatingStage {
  _id?: string | null;
  temperature: number | null;
  duration: number | null;
}

export interface HeatedTyre {
  _id: string;
  name?: string | null;
  heatingSchedule?: readonly (HeatingStage | null)[] | null;
}

const KIND = 'UpdateTyreMutation';

/** The server takes the stages of a tyre only all together, and somebody else may change another one meanwhile. */
const stagePath = (stageID: string): Path => ['heatingSchedule', '$list', `_id=${stageID}`];
export const stageValuePath = (stageID: string, name: 'temperature' | 'duration'): Path => [
  ...stagePath(stageID),
  name,
];

/** The first half tells when it was made, as in the server's own ids. */
function newStageID(): string {
  const hex = (value: number) => value.toString(16).padStart(8, '0');
  return hex(Math.trunc(Date.now() / 1000)) + Array.from(crypto.getRandomValues(new Uint32Array(2)), hex).join('');
}

/** What the server refuses of these two waits in the list of changes that aren't saved. */
export function addStage(tyre: HeatedTyre) {
  takeListed(KIND, tyre, 'heatingSchedule');
  const id = newStageID();
  const values = (['temperature', 'duration'] as const).map((name) => [stageValuePath(id, name), 0] as const);
  saveValues(KIND, tyre._id, values, { together: true, label: 'New heating stage' }).catch(() => {});
}

export function removeStage(tyre: HeatedTyre, stageID: string, number: number) {
  takeListed(KIND, tyre, 'heatingSchedule');
  const words = { label: `Heating stage ${number}`, text: 'removed' };
  saveValue(KIND, tyre._id, stagePath(stageID), null, words).catch(() => {});
}

export function saveStage(tyre: HeatedTyre, path: Path, value: unknown, typing: Parameters<typeof saveValue>[4]) {
  takeListed(KIND, tyre, 'heatingSchedule');
  return saveValue(KIND, tyre._id, path, value, typing);
}
