/*
 * Keeps the chosen contestants of each season in local storage, and copies over a choice that
 * still lies among the season's defaults.
 */
import { useEffect } from 'react';
import { logger } from '../../frame/base/log.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { reportConfigSchema } from '../config/report-config.ts';

export const defaultsKey = (seasonID: string) => `report-defaults.season:${seasonID}`;
const contestantsKey = (seasonID: string) => `report-selectedContestants.season:${seasonID}`;

/** The contestants that reports of a season cover. Until somebody chooses, these are those of the event. */
export function useReportSelectedContestants(
  seasonID: string | null | undefined,
  eventContestantIDs: readonly string[],
) {
  const [chosen, choose] = useLocalStorage<readonly string[] | null>(
    seasonID ? contestantsKey(seasonID) : 'report-selectedContestants.temp',
    null,
  );
  // Just null or undefined falls back to the event: an empty list is a choice and stays empty.
  return [chosen ?? eventContestantIDs, choose] as const;
}

/** An earlier version kept the contestants among the other defaults of the season. */
export function useMigrateSelectedContestants(seasonID: string | null | undefined) {
  useEffect(() => {
    if (seasonID) migrate(seasonID);
  }, [seasonID]);
}

function migrate(seasonID: string) {
  try {
    // A key that exists wins, whatever it holds, so an earlier choice is not overwritten.
    if (localStorage.getItem(contestantsKey(seasonID)) !== null) return;
    const text = localStorage.getItem(defaultsKey(seasonID));
    if (!text) return;
    // Text that is no JSON throws and ends in the catch below, while JSON of the wrong shape comes
    // back as error and leaves data undefined.
    const { data, error } = reportConfigSchema.safeParse(JSON.parse(text));
    if (error) logger.log('Could not validate existing report config for migration:', error);
    // useReportTemplateState empties this list whenever it stores the defaults, so the copy has to
    // happen before the first such change.
    if (!data?.selectedContestants.length) return;
    localStorage.setItem(contestantsKey(seasonID), JSON.stringify(data.selectedContestants));
    logger.log(
      `Migrated ${data.selectedContestants.length} selectedContestants for season ${seasonID} to separate storage`,
    );
  } catch (error) {
    logger.log('Error during report config migration:', error);
  }
}
