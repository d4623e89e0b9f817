/*
 * Lists the part instance IDs an assembly holds, direct and nested, beside the references of the
 * instances found for them, and offers a mutation that repairs the lists. An ID without a matching
 * instance shows up as "not found", which makes the rogue entries visible before and after the
 * repair.
 */
import { useFixChassisAssemblyPartInstanceArraysForAssemblyFixPageMutation } from '../../api/generated/operations/FixChassisAssemblyPartInstanceArraysForAssemblyFixPage.ts';
import { useGetChassisAssemblyForEditAssemblyFixQuery } from '../../api/generated/operations/GetChassisAssemblyForEditAssemblyFix.ts';
import { useWrite } from '../../api/useWrite.ts';
import { present } from '../../domain/guards.ts';
import { Button } from '../../ui/Button.tsx';
import { assemblyQueries } from './assembly-queries.ts';

/** Repairs an assembly whose lists name parts that aren't there. */
export function AssemblyFixTool({ assemblyID: id }: { assemblyID: string }) {
  const { data } = useGetChassisAssemblyForEditAssemblyFixQuery({ id });
  // The tool's own query is refreshed along with the assembly queries, so both lists show the
  // result of the repair.
  const fix = useWrite({
    useMutation: useFixChassisAssemblyPartInstanceArraysForAssemblyFixPageMutation,
    done: 'Assembly updated',
    failed: 'Unable to fix the assembly',
    refresh: ['GetChassisAssemblyForEditAssemblyFix', ...assemblyQueries],
  });
  // The answer can be of a type without these lists; the check narrows it, and both lists stay
  // empty otherwise or while loading.
  const assembly = data?.assembly && 'partInstanceIDs' in data.assembly ? data.assembly : undefined;
  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-center gap-2">
        Use this to remove rogue part instances:
        <Button condensed isLoading={fix.isPending} onClick={() => fix.start({ id })}>
          Fix Assembly
        </Button>
      </div>
      <div className="grid grid-cols-2 gap-4">
        <InstanceList title="Part Instances:" ids={assembly?.partInstanceIDs} instances={assembly?.partInstances} />
        <InstanceList
          title="Nested Part Instances:"
          ids={assembly?.nestedPartInstanceIDs}
          instances={assembly?.nestedPartInstances}
        />
      </div>
    </div>
  );
}

interface InstanceListProps {
  title: string;
  ids?: readonly (string | null)[] | null;
  instances?: readonly ({ _id: string; part: { reference: string | null } | null } | null)[] | null;
}

function InstanceList({ title, ids, instances }: InstanceListProps) {
  // Joins the two arrays by ID, as their positions needn't match once an instance is missing. With
  // IDs a and b but only instance a, referenced X1, the list reads "a X1" and "b not found". An
  // instance without a part or reference reads "not found", too.
  const references = new Map(present(instances).map(({ _id, part }) => [_id, part?.reference]));
  return (
    <section className="min-w-0">
      <h3 className="font-medium">{title}</h3>
      <ul className="max-h-60 columns-1 overflow-y-auto text-xs 2xl:columns-2">
        {present(ids).map((id) => (
          <li key={id} className="flex gap-2">
            <span className="break-all text-muted">{id}</span>
            <span className="break-all">{references.get(id) ?? 'not found'}</span>
          </li>
        ))}
      </ul>
    </section>
  );
}
