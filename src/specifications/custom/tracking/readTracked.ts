import { fetcher } from '../../../api/fetcher.ts';
import { GetCustomSpecificationByIdDocument } from '../../../api/generated/operations/GetCustomSpecificationById.ts';
import type { CustomSpecificationItem } from '../../../api/generated/types.ts';
import { customSpecIn } from '../custom-spec.ts';

type Tracked = Pick<CustomSpecificationItem, 'trackingItems' | 'trackingMeasurements'>;
type In<Name extends keyof Tracked> = NonNullable<NonNullable<Tracked[Name]>[number]>;

/** An item or a measurement as the server has it now: it is read with its specification alone. */
export async function readTracked<Name extends keyof Tracked>(
  name: Name,
  { _id, specificationID }: In<Name>,
): Promise<In<Name> | undefined> {
  if (!specificationID) return undefined;
  const spec = customSpecIn(await fetcher(GetCustomSpecificationByIdDocument, { id: specificationID })());
  return (spec?.[name] as (In<Name> | null)[] | null | undefined)?.find((one) => one?._id === _id) ?? undefined;
}
