import { type Path, pathOf } from './record-path.ts';

/** Maps in a setup whose keys are people's own, so that one may hold a dot. The server takes them only whole. */
const maps =
  /^(?:mBallasts|systemsConfigValues|info\.customIDs|powertrain\w*\.(?:engineBlankingDetails|[hNr]EngineBlanking|hGearboxBlanking|rGearRatios))(?=\.)/;

/** Where a value of a setup stands: "mBallasts.nose", "frontLeft.damper.adjusters[2].value". */
export const setupPathOf = (name: string): Path => pathOf(name, maps.exec(name)?.[0], '$pairs');
