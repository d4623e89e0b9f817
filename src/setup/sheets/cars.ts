import type { EnumCarSetupSetupSheetStyle } from '../../api/generated/enumerations/EnumCarSetupSetupSheetStyle.ts';
import type { Car } from './car.ts';
import { AMGGT3C190 } from './cars/AMGGT3C190.ts';
import { AMGGT3C190QDR } from './cars/AMGGT3C190QDR.ts';
import { AMGGT4C190 } from './cars/AMGGT4C190.ts';
import { F218_2020 } from './cars/F218_2020.ts';
import { F319 } from './cars/F319.ts';
import { HALVERN_FES09 } from './cars/HALVERN_FES09.ts';
import { HALVERN_XE } from './cars/HALVERN_XE.ts';
import { KRFES07 } from './cars/KRFES07.ts';
import { TATUUS_T318 } from './cars/TATUUS_T318.ts';
import { TATUUS_T421 } from './cars/TATUUS_T421.ts';
import { VORTAN_ORECA_LMP2 } from './cars/VORTAN_ORECA_LMP2.ts';
import { ZELT318 } from './cars/ZELT318.ts';
import { ZELT421 } from './cars/ZELT421.ts';

/** The car models that have a sheet of their own, by the style of their setups. */
export const cars: { readonly [Style in EnumCarSetupSetupSheetStyle]?: Car } = {
  AMGGT3C190,
  AMGGT3C190QDR,
  AMGGT4C190,
  F218_2020,
  F319,
  HALVERN_FES09,
  HALVERN_XE,
  KRFES07,
  TATUUS_T318,
  TATUUS_T421,
  VORTAN_ORECA_LMP2,
  ZELT318,
  ZELT421,
};
