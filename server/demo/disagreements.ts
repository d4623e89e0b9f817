import { find, update } from '../write.ts';
import type { Demo } from './add.ts';

/** Links that say different things, as years of work leave them behind: the data checks find and mend them. */
export function addDisagreements({ add, context }: Demo, runs: { id: string; setupID: string }[]) {
  const [first, second, third] = runs;
  const { store } = context;
  const assemblyOf = (setupID: string) => store.get('CarSetup', setupID)?.chassisAssemblyID;
  // Made for another setup, and without a name
  update(context, 'AnyAssembly', assemblyOf(first.setupID), { carSetupID: second.setupID, reference: null });
  // The run got another setup after all.
  const { _id, chassisAssemblyID, ...setup } = find(context, 'CarSetup', third.setupID);
  const leftOver = add('CarSetup', { ...setup, title: 'Proposal that nobody drove', runSheetID: third.id });
  const assembly = { type: 'CHASSIS', name: 'Proposal', reference: 'Proposal', chassisSpecID: setup.chassisSpecID };
  const assemblyID = add('AnyAssembly', { ...assembly, carSetupID: leftOver });
  update(context, 'CarSetup', leftOver, { chassisAssemblyID: assemblyID });
  update(context, 'RunSheet', second.id, { chassisAssemblyID: assemblyOf(third.setupID) });
}
