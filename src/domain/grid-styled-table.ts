/*
 * Describes a table ready to be shown, as a schema that checks unknown data: labelled columns, and
 * rows of cells with a text or number and optional styling. Rows aren't compared with the columns,
 * so their lengths may differ.
 */
import { z } from 'zod';

/** A prepared table as saved panel settings keep it. */
export const gridStyledTableSchema = z.object({
  cols: z.array(
    z.object({
      label: z.string(),
      align: z.enum(['text-left', 'text-right', 'text-center']).optional(),
      colSpan: z.number().optional(),
      id: z.string().optional(),
      columnWidth: z.string().optional(),
      tooltip: z.string().optional(),
    }),
  ),
  rows: z.array(
    z.array(
      z.object({
        value: z.union([z.string(), z.number()]),
        id: z.string().optional(),
        colSpan: z.number().optional(),
        cellStyle: z.string().optional(),
        backgroundColor: z.string().optional(),
        textColor: z.string().optional(),
      }),
    ),
  ),
});
/**
 * Derived from the schema, so the two can't drift apart.
 */
export type GridStyledTable = z.infer<typeof gridStyledTableSchema>;
