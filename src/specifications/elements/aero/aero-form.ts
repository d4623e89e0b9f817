import type { AeroElementVars } from '../../../api/generated/types.ts';

export type AeroType = NonNullable<AeroElementVars['aeroElementType']>;

const figures = ['positions', 'CzF', 'CzR', 'CxT', 'polyCzF', 'polyCzR', 'polyCxT'] as const;
type Figure = (typeof figures)[number];

/** The lists that say something, by how the coefficients are given. */
const inUse: Record<AeroType, readonly Figure[]> = {
  STRICT: ['CzF', 'CzR', 'CxT'],
  INTERPOLATE: ['positions', 'CzF', 'CzR', 'CxT'],
  POLYNOMIAL: ['positions', 'polyCzF', 'polyCzR', 'polyCxT'],
};

export const figureLabels: Record<Figure, string> = {
  positions: 'Position Value',
  CzF: 'SCzF',
  CzR: 'SCzR',
  CxT: 'SCxT',
  polyCzF: 'Poly SCzF',
  polyCzR: 'Poly SCzR',
  polyCxT: 'Poly SCxT',
};

export const figuresOf = (type: AeroType | null | undefined) => inUse[type ?? 'POLYNOMIAL'];

/** One position of an element. The server keeps a list for each of its figures, the form keeps them together. */
export type AeroRow = { name: string | null } & Partial<Record<Figure, number | null>>;
export type AeroValues = Omit<AeroElementVars, Figure | 'positionNames'> & { rows: AeroRow[] };

export function toAeroValues({ positionNames, ...element }: AeroElementVars): AeroValues {
  const rows = (positionNames ?? []).map((name, place) => ({
    name,
    ...Object.fromEntries(figures.map((figure) => [figure, element[figure]?.[place] ?? null])),
  }));
  const rest = Object.fromEntries(Object.entries(element).filter(([name]) => !figures.includes(name as Figure)));
  return {
    ...(rest as Omit<AeroValues, 'rows'>),
    aeroElementType: element.aeroElementType ?? 'INTERPOLATE',
    aeroElementInterpolationMethod: element.aeroElementInterpolationMethod ?? 'AFLAP',
    rows,
  };
}

/** What the type has no use for is dropped here, and not when somebody tries another type. */
export function fromAeroValues({ rows = [], ...element }: AeroValues): AeroElementVars {
  const used = figuresOf(element.aeroElementType);
  const listOf = (figure: Figure) => (used.includes(figure) ? rows.map((row) => row[figure] ?? null) : []);
  return {
    ...element,
    positionNames: rows.map(({ name }) => name),
    ...(Object.fromEntries(figures.map((figure) => [figure, listOf(figure)])) as Pick<AeroElementVars, Figure>),
  };
}
