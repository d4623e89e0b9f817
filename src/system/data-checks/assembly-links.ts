import type { ChassisAssemblyForDataCheckPageVars } from '../../api/generated/types.ts';

type Assembly = ChassisAssemblyForDataCheckPageVars;

export const runOf = ({ carSetup }: Assembly) => carSetup?.runSheet;

export const isRight = (assembly: Assembly) => runOf(assembly)?.chassisAssemblyID === assembly._id;

/** The setup that the assembly was made for, where the run of that has another one. It is the one that goes. */
export function leftOverSetup(assembly: Assembly) {
  const ofRun = runOf(assembly)?.setupID;
  return ofRun && assembly.carSetupID !== ofRun ? assembly.carSetupID : undefined;
}
