import { useGetRunSheetDataForCarSetupByIdQuery } from '../../api/generated/operations/GetRunSheetDataForCarSetupById.ts';
import { returnRunNameFromRunSheet } from '../../domain/names.ts';
import { roundDecimal, shiftDecimal } from '../../domain/numbers.ts';
import { fromSI } from '../../domain/si.ts';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { Button } from '../../ui/Button.tsx';
import { type FlexSetup, useLatestSetup, useSetupFlexContext } from '../runtime/SetupContext.tsx';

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

interface Weather {
  rHumidity?: number | null;
  TAir?: number | null;
  pAmbient?: number | null;
}

/** Weather was long stored in per cent, °C and hPa; what is in SI units already shows by its size. */
const readableWeather = <Told extends Weather>(weather: Told): Told => ({
  ...weather,
  rHumidity: weather.rHumidity && shiftDecimal(weather.rHumidity, 2),
  TAir:
    weather.TAir && weather.TAir > 100 ? roundDecimal(fromSI('TEMPERATURE', weather.TAir, 'CELSIUS'), 6) : weather.TAir,
  pAmbient: weather.pAmbient && weather.pAmbient > 2000 ? shiftDecimal(weather.pAmbient, -2) : weather.pAmbient,
});

type Weighed = { runSheet?: unknown } & { [Name in (typeof masses)[number]]?: MassBlock | null };

/** A setup and a run for other programs. Without a run the text doesn't name any. */
export function setupAndRunJson(
  { runSheet: _, ...setup }: Weighed,
  run: { weather?: Weather | null } | null | undefined,
): string {
  const weighed = masses.flatMap((name) => {
    const block = setup[name];
    return block ? [[name, recomputeMassTotals(block)]] : [];
  });
  const runsheet = run && { ...run, weather: run.weather && readableWeather(run.weather) };
  return JSON.stringify({ setup: { ...setup, ...Object.fromEntries(weighed) }, runsheet });
}

/** The setup and its run as a file. `named` knows the race series, which the setup's own run doesn't. */
export const setupJson = (setup: FlexSetup, named?: Parameters<typeof returnRunNameFromRunSheet>[0] | null) => ({
  name: `${returnRunNameFromRunSheet({ ...setup.runSheet, ...named })}.json`,
  text: setupAndRunJson(setup, setup.runSheet ?? null),
});

export function SetupJsonExportButton() {
  const latest = useLatestSetup();
  const runSheetID = useSetupFlexContext(({ carSetup }) => carSetup?.runSheetID) ?? '';
  const run = useGetRunSheetDataForCarSetupByIdQuery({ id: runSheetID }, { enabled: !!runSheetID }).data?.runSheet;
  function save() {
    const { carSetup } = latest();
    if (!carSetup) return;
    const { name, text } = setupJson(carSetup, run);
    downloadFile(name, text, 'application/json');
  }
  return (
    <Button condensed toolTip="export car setup to json file" onClick={save}>
      .json Export
    </Button>
  );
}
