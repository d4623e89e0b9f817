import type { UpdateByIdTyreInput, UpdateByIdTyreSetInput } from '../../api/generated/types.ts';
import type { Corner } from '../../domain/corners.ts';

/** A tyre as its screens read it. Each query reads what its screen needs, so everything but the id may be missing. */
export type TyreRecord = Omit<UpdateByIdTyreInput, 'heatingSchedule'> & {
  _id: string;
  /** m, over its whole life; kept by the server */
  mileage?: number | null;
};

/** A change of a tyre, as the server takes it. */
export type TyreChange = UpdateByIdTyreInput;

/** A change of a set: a corner gets another tyre by its id. */
export type TyreSetChange = Pick<UpdateByIdTyreSetInput, 'name' | 'number' | 'comment' | `tyreID${Corner}`>;

/** What a set holds in each corner, under the names of its fields. */
export type CornerTyres<Tyre = TyreRecord> = { readonly [C in Corner as `tyre${C}`]?: Tyre | null };

export type TyreSetRecord<Tyre = TyreRecord> = CornerTyres<Tyre> & {
  _id: string;
  name?: string | null;
  number?: number | null;
  comment?: string | null;
};
