import { Children, Fragment, isValidElement, type ReactNode } from 'react';

export interface CellWrapperProps<Row> {
  /** The row field of the column, and the column's identity. */
  field: string;
  /** The header; without it the field with its first letter raised. */
  title?: string;
  /** The server's sort name: "NAME" sends "NAME_ASC" and "NAME_DESC". */
  sort?: string;
  sort_asc?: string;
  sort_desc?: string;
  /** Any value offers a text filter. */
  filter?: unknown;
  flex?: number;
  /** px */
  minWidth?: number;
  maxWidth?: number;
  width?: number;
  /** Stays in sight while the others scroll. */
  pinned?: 'right';
  children: (row: Row) => ReactNode;
}

/** Declares a column of `TableWrapper2`; draws nothing itself. */
// biome-ignore lint/suspicious/noExplicitAny: a screen names the type of its rows where it reads them
export function CellWrapper<Row = any>(_: CellWrapperProps<Row>): ReactNode {
  return null;
}

/** The columns among the children, those in fragments included. */
export const declaredColumns = <Row,>(children: ReactNode): CellWrapperProps<Row>[] =>
  Children.toArray(children).flatMap((child) => {
    if (!isValidElement<CellWrapperProps<Row> & { children: ReactNode }>(child)) return [];
    if (child.type === Fragment) return declaredColumns<Row>(child.props.children);
    return child.type === CellWrapper ? [child.props as CellWrapperProps<Row>] : [];
  });

/** The sort values that a column sends, if it has them. */
export const sortValues = ({ sort, sort_asc, sort_desc }: CellWrapperProps<never>) => ({
  asc: sort_asc ?? (sort && `${sort}_ASC`),
  desc: sort_desc ?? (sort && `${sort}_DESC`),
});
