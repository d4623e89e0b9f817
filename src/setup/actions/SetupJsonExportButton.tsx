import { returnRunNameFromRunSheet } from '../../domain/names.ts';
import { roundDecimal, shiftDecimal } from '../../domain/numbers.ts';
import { fromSI } from '../../domain/si.ts';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { Button } from '../../ui/Button.tsx';
import { type FlexSetup, useLatestSetup } from '../runtime/SetupContext.tsx';

interface MassBlock {
  mCarFL?: number | null;
  mCarFR?: number | null;
  mCarRL?: number | null;
  mCarRR?: number | null;
}

/** With the total of the four wheels, and the front axle's share in per cent, if all four were weighed. */
export function recomputeMassTotals<Block extends MassBlock>(block: Block) {
  const { mCarFL, mCarFR, mCarRL, mCarRR } = block;
  if (!mCarFL || !mCarFR || !mCarRL || !mCarRR) return block;
  const total = mCarFL + mCarFR + mCarRL + mCarRR;
  return { ...block, total, rWeightF: ((mCarFL + mCarFR) / total) * 100 };
}

const masses = ['massTeam', 'massSetup', 'massRegulation', 'massOutOfGarage'] as const;

type Weather = NonNullable<NonNullable<FlexSetup['runSheet']>['weather']>;

/** Weather was long stored in per cent, °C and hPa; what is in SI units already shows by its size. */
const readableWeather = (weather: Weather): Weather => ({
  ...weather,
  rHumidity: weather.rHumidity && shiftDecimal(weather.rHumidity, 2),
  TAir:
    weather.TAir && weather.TAir > 100 ? roundDecimal(fromSI('TEMPERATURE', weather.TAir, 'CELSIUS'), 6) : weather.TAir,
  pAmbient: weather.pAmbient && weather.pAmbient > 2000 ? shiftDecimal(weather.pAmbient, -2) : weather.pAmbient,
});

/** The setup and its run as a file for other programs. */
export function setupJson({ runSheet, ...setup }: FlexSetup) {
  const weighed = masses.flatMap((name) => {
    const block = setup[name];
    return block ? [[name, recomputeMassTotals(block)]] : [];
  });
  const runsheet = runSheet && { ...runSheet, weather: runSheet.weather && readableWeather(runSheet.weather) };
  return {
    name: `${returnRunNameFromRunSheet(runSheet ?? {})}.json`,
    text: JSON.stringify({ setup: { ...setup, ...Object.fromEntries(weighed) }, runsheet: runsheet ?? null }),
  };
}

export function SetupJsonExportButton() {
  const latest = useLatestSetup();
  function save() {
    const { carSetup } = latest();
    if (!carSetup) return;
    const { name, text } = setupJson(carSetup);
    downloadFile(name, text, 'application/json');
  }
  return (
    <Button condensed toolTip="export car setup to json file" onClick={save}>
      .json Export
    </Button>
  );
}
