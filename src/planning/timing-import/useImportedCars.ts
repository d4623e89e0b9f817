import { useCallback, useState } from 'react';
import { reasonOf } from '../../api/reasonOf.ts';
import { showErrorNotification, showFailure } from '../../frame/base/notifications.tsx';
import { readText } from '../../ui/upload/readText.ts';
import type { ImportedCar, ImportedRun } from './imported-cars.ts';

type Runs = readonly ImportedRun[];

/** The cars of the loaded file: as it has them, and as they are edited. */
export function useImportedCars() {
  const [{ cars, imported }, setCars] = useState<{ cars?: readonly ImportedCar[]; imported?: readonly ImportedCar[] }>(
    {},
  );

  /** A file without laps leaves what was loaded before, with all that was regrouped there. */
  async function load(file: File, read: (text: string) => ImportedCar[]) {
    try {
      const found = read(await readText(file));
      if (found.length) setCars({ cars: found, imported: found });
      else showErrorNotification(`${file.name} has no laps. Is it a file of the chosen format?`);
    } catch (error) {
      showFailure(`Unable to read ${file.name}`, reasonOf(error));
    }
  }

  const changeRuns = useCallback(
    (startNumber: string, change: (runs: Runs) => Runs) =>
      setCars(({ cars, imported }) => ({
        imported,
        cars: cars?.map((car) => {
          if (car.startNumber !== startNumber) return car;
          const runs = change(car.runs);
          if (runs === car.runs) return car;
          const first = imported?.find((one) => one.startNumber === startNumber);
          return first?.runs === runs ? first : { ...car, runs };
        }),
      })),
    [],
  );
  return { cars, imported, load, changeRuns };
}
