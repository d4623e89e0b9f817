/*
 * Reads the specifications of one chassis by running a fixed list of queries with the same id. The
 * list decides what is kept, and the function below only walks through it, handing each read to
 * `keep` under one shared label. Nothing is returned and no answer is looked at here.
 */
import { GetChassisAeroSpecByIdDocument } from '../../../api/generated/operations/GetChassisAeroSpecById.ts';
import { GetChassisAntiRollBarSpecByIdDocument } from '../../../api/generated/operations/GetChassisAntiRollBarSpecById.ts';
import { GetChassisBevelSetSpecsByIdDocument } from '../../../api/generated/operations/GetChassisBevelSetSpecsById.ts';
import { GetChassisBumpRubberSpecByIdDocument } from '../../../api/generated/operations/GetChassisBumpRubberSpecById.ts';
import { GetChassisDamperSpecByIdDocument } from '../../../api/generated/operations/GetChassisDamperSpecById.ts';
import { GetChassisDifferentialSpecByIdDocument } from '../../../api/generated/operations/GetChassisDifferentialSpecById.ts';
import { GetChassisDropGearSpecsByIdDocument } from '../../../api/generated/operations/GetChassisDropGearSpecsById.ts';
import { GetChassisGearSpecsByIdDocument } from '../../../api/generated/operations/GetChassisGearSpecsById.ts';
import { GetChassisHelperSpringSpecByIdDocument } from '../../../api/generated/operations/GetChassisHelperSpringSpecById.ts';
import { GetChassisKinematicExtSpecByIdDocument } from '../../../api/generated/operations/GetChassisKinematicExtSpecById.ts';
import { GetChassisKinematicIntSpecByIdDocument } from '../../../api/generated/operations/GetChassisKinematicIntSpecById.ts';
import { GetChassisMinWeightSpecByIdDocument } from '../../../api/generated/operations/GetChassisMinWeightSpecById.ts';
import { GetChassisReboundSpringSpecByIdDocument } from '../../../api/generated/operations/GetChassisReboundSpringSpecById.ts';
import { GetChassisSpecByIdDocument } from '../../../api/generated/operations/GetChassisSpecById.ts';
import { GetChassisSpringSpecByIdDocument } from '../../../api/generated/operations/GetChassisSpringSpecById.ts';
import { GetChassisTorsionBarSpecByIdDocument } from '../../../api/generated/operations/GetChassisTorsionBarSpecById.ts';
import type { Operation } from '../../../api/operation.ts';
import { readOf } from '../../../api/readForLater.ts';
import type { Keep } from '../Keeper.ts';

/**
 * The element type names `id` as the variable, which lets the loop build every read in the same
 * way. The answers are typed as unknown, since nobody here looks into them. A further kind of
 * element is kept as soon as its document stands in this list, provided that it's asked for by the
 * same id.
 */
const documents: Operation<unknown, { id: string }>[] = [
  GetChassisAeroSpecByIdDocument,
  GetChassisAntiRollBarSpecByIdDocument,
  GetChassisBevelSetSpecsByIdDocument,
  GetChassisBumpRubberSpecByIdDocument,
  GetChassisDamperSpecByIdDocument,
  GetChassisDifferentialSpecByIdDocument,
  GetChassisDropGearSpecsByIdDocument,
  GetChassisGearSpecsByIdDocument,
  GetChassisHelperSpringSpecByIdDocument,
  GetChassisKinematicExtSpecByIdDocument,
  GetChassisKinematicIntSpecByIdDocument,
  GetChassisMinWeightSpecByIdDocument,
  GetChassisReboundSpringSpecByIdDocument,
  GetChassisSpecByIdDocument,
  GetChassisSpringSpecByIdDocument,
  GetChassisTorsionBarSpecByIdDocument,
];

/** What the fields of a setup offer to choose: the elements of its chassis. */
export async function keepSpecification(keep: Keep, id: string) {
  // Awaiting inside the loop runs the reads one by one in the order of the list: for the id 'c1'
  // the aero specification goes first and the torsion bars last, both with { id: 'c1' }. Should
  // `keep` reject, the loop stops there and the remaining documents aren't read.
  for (const document of documents) await keep('chassis specification', readOf(document, { id }));
}
