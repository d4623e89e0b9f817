import type { EnumLapType } from '../api/generated/enumerations/EnumLapType.ts';

/** Laps driven under green flags, from the pit exit on. */
export const isLapTypeGreen: Readonly<Record<EnumLapType, boolean>> = {
  ATTACK: true,
  COOL: true,
  IN: true,
  OUT: true,
  OUTIN: true,
  PREP: true,
  PUSH: true,
  QUALI: true,
  SHAKEDOWN: true,
  SLOW: true,
  TARGET: true,
  FCY: false,
  SAFETYCAR: false,
  UNFINISHED: false,
  TOGRID: false,
  TOPADDOCK: false,
  TOPITS: false,
  PITLANE: false,
};

/** Known from the pit lane, whatever the time says. */
export const lapTypesByPit: readonly string[] = ['IN', 'OUT', 'OUTIN'];

/** Their sectors are never the best ones. */
export const lapTypesWithoutSectors: readonly string[] = ['IN', 'OUT', 'TOGRID', 'TOPITS'];
