import { Mutex } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { GetTyreInfoDocument } from '../../api/generated/operations/GetTyreInfo.ts';
import { UpdateTyreDocument } from '../../api/generated/operations/UpdateTyre.ts';
import { notNullish } from '../../domain/guards.ts';
import { showSavedTyre } from '../invalidateTyreQueries.ts';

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

interface StageChange {
  tyreID: string;
  /** Without a stage a new one comes to the end. */
  stageID?: string | null;
  /** What changes of it; without a value it is removed. */
  values?: Partial<Pick<HeatingStage, 'temperature' | 'duration'>>;
}

const newStage: HeatingStage = { temperature: 0, duration: 0 };

function withChange(stages: readonly HeatingStage[], { stageID, values }: Omit<StageChange, 'tyreID'>) {
  if (!stageID) return [...stages, { ...newStage, ...values }];
  const place = stages.findIndex(({ _id }) => _id === stageID);
  if (!values) return stages.filter((_, index) => index !== place);
  if (place < 0) throw new Error('Somebody has removed this stage.');
  return stages.with(place, { ...stages[place], ...values });
}

async function readStages(id: string) {
  const { tyre } = await fetcher(GetTyreInfoDocument, { id })();
  return (tyre?.heatingSchedule ?? []).filter(notNullish);
}

const turn = new Mutex();

/**
 * The server takes the stages of a tyre only all together, and somebody else may have changed another one meanwhile: so
 * the change is made to those that it has now, one after the other.
 */
export async function saveStage({ tyreID, ...change }: StageChange) {
  await turn.acquire();
  try {
    const heatingSchedule = withChange(await readStages(tyreID), change);
    await fetcher(UpdateTyreDocument, { id: tyreID, record: { heatingSchedule } })();
    // A new stage has got its id.
    showSavedTyre({ _id: tyreID, heatingSchedule: await readStages(tyreID) });
  } finally {
    turn.release();
  }
}
