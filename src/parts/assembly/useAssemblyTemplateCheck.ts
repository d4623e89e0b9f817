/*
 * Gives a form the list of templates and compares the assembly with the one chosen in it. The
 * choice is watched in the form itself, so the summary follows a change before it is saved.
 */
import { useMemo } from 'react';
import { type Control, useWatch } from 'react-hook-form';
import { useGetAssemblyTemplatesForAssemblyEditPageQuery } from '../../api/generated/operations/GetAssemblyTemplatesForAssemblyEditPage.ts';
import { present } from '../../domain/guards.ts';
import { known } from '../fields/known.ts';
import type { AssemblyDetails } from './AssemblyDetailsForm.tsx';
import type { Assembly } from './assembly.ts';
import { checkRequiredParts } from './required-parts.ts';

/** The templates to choose from, and what the chosen one says of the assembly, saved or not. */
export function useAssemblyTemplateCheck(control: Control<AssemblyDetails>, assembly: Assembly) {
  const { data } = useGetAssemblyTemplatesForAssemblyEditPageQuery();
  const chosenID = useWatch({ control, name: 'assemblyTemplateID' });
  return useMemo(() => {
    const templates = present(data?.assemblyTemplates?.items);
    // Pairs of id and name, from which the Map below is made; `checkRequiredParts` gets it to look
    // up names by id.
    const types = known(data?.userEnums?.items).map(({ _id, name }): [string, string] => [_id, name ?? '']);
    // Nothing is found while the data is loading or when no template has the chosen id; `summary`
    // is then undefined.
    const chosen = templates.find(({ _id }) => _id === chosenID);
    return {
      options: [{ label: 'None', value: '' }, ...templates.map(({ _id, name }) => ({ label: name ?? '', value: _id }))],
      summary: chosen && checkRequiredParts(chosen.requiredParts, assembly, new Map(types)),
    };
  }, [data, chosenID, assembly]);
}
