import { corners } from '../corners.ts';
import { bar, type Demo, mm } from './add.ts';
import type { MasterData } from './master-data.ts';

const compounds = ['Soft', 'Soft', 'Medium', 'Medium', 'Medium', 'Wet'];

/** Six sets for one car. */
export function addTyreSets({ add, now }: Demo, car: string, { userEnums }: MasterData) {
  const { New } = userEnums.USER_ENUM_TYRE_STATUS;
  return compounds.map((compound, index) => {
    const number = index + 1;
    const name = `${car}-${compound[0]}${number}`;
    const tyreIDs = corners.map((corner) =>
      add('Tyre', {
        name: `${name} ${corner}`,
        axle: corner[0] === 'F' ? 'FRONT' : 'REAR',
        compound,
        type: compound === 'Wet' ? 'Wet' : 'Dry',
        manufacturer: 'Astera Tyres',
        manufacturingDate: new Date(now.getTime() - 90 * 86_400_000).toISOString(),
        barcodeManufacturer: `AS${car}${number}${corner}`,
        initialCondition: 'NEW',
        constructionSpec: 'C2',
        mTyre: corner[0] === 'F' ? 11.4 : 12.6,
        kTyre: 285_000,
        CTyre: { FL: 2.08, FR: 2.083, RL: 2.208, RR: 2.214 }[corner],
        pTyreMinRegulation: bar(1.5),
        sRunInitial: 0,
        userEnumTyreStatusIDs: [New],
      }),
    );
    const ids = Object.fromEntries(corners.map((corner, place) => [`tyreID${corner}`, tyreIDs[place]]));
    return { id: add('TyreSet', { name, number, ...ids }), tyreIDs, compound };
  });
}

/** Tread over the tyre's width after this distance (m): 3 mm at first, most worn inside. */
export const treadAfter = (distance: number) => [0.55, 0.5, 0.45].map((wear) => mm(3 - (distance / 100_000) * wear));

/** The same at the five points where wear is measured, from the outer shoulder to the inner one. */
export const wearMarkersAfter = (distance: number) =>
  Object.fromEntries(
    Object.entries({ O1: 0.45, OM2: 0.48, M3: 0.5, MI4: 0.53, I5: 0.55 }).map(([marker, wear]) => [
      marker,
      mm(3 - (distance / 100_000) * wear),
    ]),
  );
