/*
 * Gives a component the weather settings kept for one intention, and a function that changes them.
 * An effect reads them into state, and a change goes to the state at once and to the store beside
 * it. Where nothing valid is stored, the settings of the weather page stand in; where the read
 * fails, the defaults do.
 */
import { useCallback, useEffect, useState } from 'react';
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { returnStoreNameForFlexLayoutIntention } from '../../frame/base/dashboardDatabase.ts';
import { logger } from '../../frame/base/log.ts';
import { ownData } from '../../frame/ownData.ts';
import {
  settingsOfWeatherPage,
  type WeatherDataSelectorSettings,
  weatherDataSelectorDefaults,
  weatherDataSelectorSchema,
} from './weather-settings.ts';

const key = 'weatherDataSelector';

const ownDataOf = (intendedFor: EnumFlexLayoutConfigIntendedFor) =>
  ownData(returnStoreNameForFlexLayoutIntention(intendedFor));

async function readSettings(intendedFor: EnumFlexLayoutConfigIntendedFor) {
  const stored = await ownDataOf(intendedFor).readChoice(key);
  return weatherDataSelectorSchema.safeParse(stored).data ?? settingsOfWeatherPage();
}

/** What is shown of the weather on the pages of an intention; this machine keeps it. Nothing until it is read. */
export function useKeptSettings(intendedFor: EnumFlexLayoutConfigIntendedFor) {
  // The settings stand beside the intention they belong to, so that those of an earlier one can be
  // told apart and are given out as undefined.
  const [kept, setKept] = useState<{ of: typeof intendedFor; settings: WeatherDataSelectorSettings }>();
  useEffect(() => {
    // A read that ends after the intention has changed, or after unmounting, must not write its
    // result.
    let isLeft = false;
    readSettings(intendedFor)
      .catch((error) => {
        logger.error('The weather settings could not be read', error);
        return weatherDataSelectorDefaults;
      })
      .then((settings) => !isLeft && setKept({ of: intendedFor, settings }));
    return () => {
      isLeft = true;
    };
  }, [intendedFor]);

  const setSettings = useCallback(
    (settings: WeatherDataSelectorSettings) => {
      setKept({ of: intendedFor, settings });
      void ownDataOf(intendedFor).keepChoices({ [key]: settings });
    },
    [intendedFor],
  );
  return [kept?.of === intendedFor ? kept.settings : undefined, setSettings] as const;
}
