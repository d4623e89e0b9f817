import { isPlainObject } from 'es-toolkit';
import { fetcher } from '../../../api/fetcher.ts';
import { GetCarDataServiceConfigForDownloadButtonDocument } from '../../../api/generated/operations/GetCarDataServiceConfigForDownloadButton.ts';
import type {
  CreateOneCarDataServiceConfigInput,
  carDataServiceConfigForDownloadButtonVars,
} from '../../../api/generated/types.ts';
import { downloadFile } from '../../../frame/base/downloadFile.ts';

/** Everything that makes the agent work, but neither whose it is nor whether it runs. */
export type ConfigData = carDataServiceConfigForDownloadButtonVars;

export const configFile = (configData: ConfigData) => ({
  name: `${configData.name}Config.json`,
  text: JSON.stringify({ configData }),
});

/** What makes a configuration; a file of something else has none of these. */
const parts: (keyof ConfigData)[] = ['ParameterMap', 'Kpi', 'PostProcessingConfig', 'VLMCalculationIDs'];

/** The configuration in a file; nothing where it holds none. */
export function readConfigFile(text: string): ConfigData | undefined {
  try {
    const { configData } = JSON.parse(text);
    return isPlainObject(configData) && parts.some((part) => part in configData)
      ? (configData as ConfigData)
      : undefined;
  } catch {
    return undefined;
  }
}

export const importedRecord = (configData: ConfigData, raceSeriesID: string): CreateOneCarDataServiceConfigInput => ({
  ...configData,
  raceSeriesID,
  name: `${configData.name ?? ''} - imported`,
});

export async function downloadConfig(id: string) {
  const { carDataServiceConfig } = await fetcher(GetCarDataServiceConfigForDownloadButtonDocument, { id })();
  if (!carDataServiceConfig) throw new Error('This configuration does not exist any more');
  const { name, text } = configFile(carDataServiceConfig);
  downloadFile(name, text, 'application/json');
}
