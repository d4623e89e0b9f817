import { useLocalStorage } from '../../frame/base/storage.ts';
import { isValidJsonObject } from '../../ui/isValidJsonObject.ts';

/** As typed: °C, mbar and per cent. */
export interface AmbientConditions {
  TAmbient: number | null;
  pAmbient: number | null;
  rHumidity: number | null;
}

const noAmbientConditions: AmbientConditions = { TAmbient: null, pAmbient: null, rHumidity: null };

export const ambientNames = ['TAmbient', 'pAmbient', 'rHumidity'] as const;

/** What no air is beyond, as typed. */
export const ambientLimits = {
  TAmbient: { min: -273 },
  pAmbient: { min: 1 },
  rHumidity: { min: 0, max: 100 },
} satisfies Record<keyof AmbientConditions, { min: number; max?: number }>;

export function isPossible(name: keyof AmbientConditions, value: number | null) {
  const { min, max = Number.POSITIVE_INFINITY }: { min: number; max?: number } = ambientLimits[name];
  return value === null || (value >= min && value <= max);
}

/** What is added to each request. It stays for the next ones, and every panel shows the same. */
export function useOverrides() {
  const [isCustomShown, showCustom] = useLocalStorage('customSim.showOverrideTextArea', false);
  const [custom, setCustom] = useLocalStorage('customSim.overrides', '');
  const [isAmbientShown, showAmbient] = useLocalStorage('customSim.showAmbientOverrides', false);
  const [ambient, setAmbient] = useLocalStorage('customSim.ambientOverrides', noAmbientConditions);
  return { isCustomShown, showCustom, custom, setCustom, isAmbientShown, showAmbient, ambient, setAmbient };
}

/** Overrides that don't show play no part. */
export const isValidOverrideJson = (text: string, isShown: boolean) => !isShown || isValidJsonObject(text);

/** 0 °C is a temperature as well. */
export const isComplete = (ambient: AmbientConditions) =>
  ambientNames.every((name) => typeof ambient[name] === 'number');

export const hasAny = (ambient: AmbientConditions) => Object.values(ambient).some((value) => typeof value === 'number');
