/*
 * Frames the weather fields as a block with the button for reading measurements in its header, and
 * settles unset block settings: a switch that is null or undefined counts as off, and a missing
 * unit system as metric.
 */
import { RunSheetBlockContainer } from '../RunSheetBlockContainer.tsx';
import type { BlockOf } from '../run-sheet-style.ts';
import { GetWeatherButton } from './GetWeatherButton.tsx';
import { WeatherBoxFields } from './WeatherBoxFields.tsx';

export const WeatherBoxBlockView = ({ block }: { block: BlockOf<'WeatherBoxBlock'> }) => (
  <RunSheetBlockContainer title="Weather" defaultOpenState={block.defaultOpenState} actions={<GetWeatherButton />}>
    <WeatherBoxFields
      showOfficial={block.showOfficial === true}
      showConditions={block.showAmbientAndTrackCondition === true}
      unitSystem={block.unitSystem ?? 'METRIC'}
    />
  </RunSheetBlockContainer>
);
