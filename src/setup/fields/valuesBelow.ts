import { type ChoiceChain, withCleared } from '../../domain/choice-chain.ts';

/** Choices of a setup that offer others, by the ends of their names: each maker of dampers has models of its own. */
const chain: ChoiceChain<Record<string, null>> = {
  nothing: {
    'damper.spec': null,
    'antiRollBar.position1': null,
    'antiRollBar.position2': null,
    differentialConfigName: null,
    'aeroPackage.aeroElements': null,
  },
  below: {
    'damper.manufacturer': ['damper.spec'],
    'antiRollBar.specificationID': ['antiRollBar.position1', 'antiRollBar.position2'],
    differentialSpecID: ['differentialConfigName'],
    'aeroPackage.specificationID': ['aeroPackage.aeroElements'],
  },
};

/** What another choice here empties: of "front.antiRollBar.specificationID" the positions of the blades. */
export function valuesBelow(name: string): Record<string, null> {
  const end = Object.keys(chain.below).find((end) => `.${name}`.endsWith(`.${end}`));
  if (!end) return {};
  const { [end]: chosen, ...cleared } = withCleared(chain, { [end]: null });
  const place = name.slice(0, -end.length);
  return Object.fromEntries(Object.keys(cleared).map((below) => [place + below, null]));
}
