/*
 * Offers the import of past measurements for one config, as an action in its table row. The button
 * works for a single source; for the others it is disabled and the tooltip around it gives the
 * reason.
 */
import { useAddHistoricalWeatherMutation } from '../../../api/generated/operations/AddHistoricalWeather.ts';
import type { WeatherServiceConfigVars } from '../../../api/generated/types.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { Button } from '../../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { Download } from '../../../ui/icons.ts';

/** Reads what a station has measured so far. */
export function HistoricalWeatherButton({ config: { _id, source } }: { config: WeatherServiceConfigVars }) {
  const read = useWrite({
    useMutation: useAddHistoricalWeatherMutation,
    done: 'Historical weather data imported',
    // Passes the reason on unchanged as the message, where other writes put a fixed sentence.
    failed: (reason) => reason,
  });
  // Decides both the tooltip and the button: a possible import has an empty tooltip, and is then
  // blocked only while one is pending.
  const isPossible = source === 'WEATHER_UNDERGROUND';
  return (
    <CustomTooltipWrapper
      // A button that is switched off hears of no pointer.
      content={
        isPossible ? '' : 'Historical import is only implemented for Weather Underground weather stations currently.'
      }
      className="mr-1 inline-flex"
    >
      <Button
        condensed
        icon={Download}
        disabled={!isPossible || read.isPending}
        isLoading={read.isPending}
        onClick={() => read.start({ weatherServiceConfigID: _id })}
      >
        History
      </Button>
    </CustomTooltipWrapper>
  );
}
