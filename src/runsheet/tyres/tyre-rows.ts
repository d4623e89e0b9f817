import type { BlockOf } from '../blocks/run-sheet-style.ts';
import type { TyreFormats } from './tyre-formats.ts';

type Block = BlockOf<'TyreTableBlock'>;

/** One entry of the list in which a style names what the block shows. */
export type TyreTableRow = NonNullable<NonNullable<Block['tyreTableRows']>[number]>;

export interface TyreRowViewProps {
  row: TyreTableRow;
  block: Block;
  formats: TyreFormats;
}
