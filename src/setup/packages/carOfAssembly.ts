import { keyBy } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { GetCarsOfAssembliesDocument } from '../../api/generated/operations/GetCarsOfAssemblies.ts';
import type { CarOfAssemblyVars as Car } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';

/** What the answers in the cache are called after. */
export const carsOfAssemblies = 'GetCarsOfAssemblies';

let asked: { ids: string[]; answer: Promise<Record<string, Car>> } | undefined;

/** The setup and the run that an assembly was built for. All rows of a list that ask at once are one request. */
export async function carOfAssembly(id: string): Promise<Car | null> {
  if (!asked) {
    const ids: string[] = [];
    const answer = Promise.resolve().then(async () => {
      // Rows are drawn one after the other.
      await new Promise((resolve) => setTimeout(resolve));
      asked = undefined;
      const { assemblies } = await fetcher(GetCarsOfAssembliesDocument, { chassisAssemblyIDs: ids })();
      return keyBy(
        present(assemblies?.items).filter((item): item is Car => '_id' in item),
        ({ _id }) => _id,
      );
    });
    asked = { ids, answer };
  }
  asked.ids.push(id);
  return (await asked.answer)[id] ?? null;
}
