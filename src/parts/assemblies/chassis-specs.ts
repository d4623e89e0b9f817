/*
 * Reduces a query result to its non-null specifications that carry an `_id` and a non-empty name.
 */
import type { GetAllChassisSpecsBasicInfoQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';

export const chassisSpecsIn = ({ specifications }: GetAllChassisSpecsBasicInfoQuery) =>
  present(specifications?.items).flatMap((spec) => ('_id' in spec && spec.name ? [spec] : []));
