import { groupBy } from 'es-toolkit';

interface MeasurementPoint {
  _id: string;
  name: string | null;
  displayName?: string | null;
}

/** "Front.Upper" belongs to "Front"; what has no dot stands together. */
export function groupsOfPoints<Point extends MeasurementPoint>(points: readonly Point[]): [string, Point[]][] {
  const named = points.filter(({ name }) => name);
  const groupOf = ({ name }: Point) => (name?.includes('.') ? name.split('.')[0] : 'ungrouped');
  return Object.entries(groupBy(named, groupOf));
}
