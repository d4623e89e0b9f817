import type { GetChassisSpecificationsByTypeQuery } from '../../api/generated/types.ts';
import { known } from '../fields/known.ts';

/** What parts are made to, as the server lists them. */
export const specificationOptions = ({ specifications }: GetChassisSpecificationsByTypeQuery) =>
  known(specifications?.items);
