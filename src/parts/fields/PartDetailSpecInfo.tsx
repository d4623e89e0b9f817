/*
 * Shows read-only what a part is made to, along with the chassis specification behind it. Name and
 * type come with the part; the chassis details are fetched by id and fill in when the answer
 * arrives.
 */
import { useGetChassisSpecForPartSpecInfoFieldQuery } from '../../api/generated/operations/GetChassisSpecForPartSpecInfoField.ts';
import type { PartForPartEditPageVars } from '../../api/generated/types.ts';
import { versionText } from '../../domain/version-text.ts';

/** To what the part is made. That never changes. */
export function PartDetailSpecInfo({ part }: { part: Pick<PartForPartEditPageVars, 'specification'> }) {
  // A part without a specification leaves all three undefined: the labels are still drawn, and no
  // chassis is fetched.
  const { name, type, chassisSpecID } = part.specification ?? {};
  const { data } = useGetChassisSpecForPartSpecInfoFieldQuery(
    { chassisSpecID: chassisSpecID ?? '' },
    { enabled: !!chassisSpecID },
  );
  // The answer can be one of several types. Having a 'version' key narrows it to those whose
  // version can be shown; any other counts as no chassis specification.
  const chassisSpec = data?.specification && 'version' in data.specification ? data.specification : undefined;
  const facts = [
    ['Part Specification:', name],
    ['Part Spec. Type:', type],
    ['Chassis Specification:', chassisSpec?.name],
    ['Chassis Spec. Version:', versionText(chassisSpec)],
  ];
  return (
    <section className="border-b border-line-soft pb-2">
      <h2 className="mb-1 font-semibold text-strong">Specification:</h2>
      <dl className="flex flex-wrap gap-x-6 gap-y-1">
        {facts.map(([label, value]) => (
          <div key={label} className="min-h-9">
            <dt className="text-2xs text-muted">{label}</dt>
            <dd className="font-medium text-strong">{value}</dd>
          </div>
        ))}
      </dl>
    </section>
  );
}
