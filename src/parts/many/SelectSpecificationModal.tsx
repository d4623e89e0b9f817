/*
 * Narrows the specifications by chassis and by type, and lets the user tick one in the table
 * below. The filters live here and go to the table as props, while the chosen ID belongs to the
 * caller. Choosing doesn't close the dialog by itself, since choose is passed straight on.
 */
import { useState } from 'react';
import { EnumSpecificationType } from '../../api/generated/enumerations/EnumSpecificationType.ts';
import { BasicModal } from '../../ui/dialog/BasicModal.tsx';
import { StyledSelect } from '../../ui/stateful-form/StyledSelect.tsx';
import { ChassisSpecOptions } from '../fields/ChassisSpecOptions.tsx';
import { SpecificationSelectTable } from './SpecificationSelectTable.tsx';

interface SelectSpecificationModalProps {
  setOpen: (open: boolean) => void;
  /**
   * Empty when nothing is chosen.
   */
  chosenID: string;
  choose: (id: string) => void;
}

/** Chooses to what new parts are made, among all specifications. */
export function SelectSpecificationModal({ setOpen, chosenID, choose }: SelectSpecificationModalProps) {
  // Undefined means no filter. The select can't hold undefined, so it shows the empty text
  // instead, and its empty option is turned back into undefined.
  const [chassisSpecID, setChassisSpecID] = useState<string>();
  // The list starts with chassis only; the empty option widens it to all types. The options have
  // no value of their own, so their text is the value that comes back.
  const [type, setType] = useState<EnumSpecificationType | undefined>('CHASSIS');
  return (
    <BasicModal open setOpen={setOpen} title="Select a new specification for part" modalWidth="w-160">
      <div className="mb-3 grid grid-cols-2 gap-2 text-left">
        <StyledSelect
          label="Filter by chassis spec"
          value={chassisSpecID ?? ''}
          onChange={({ target }) => setChassisSpecID(target.value || undefined)}
        >
          <option value="" />
          <ChassisSpecOptions />
        </StyledSelect>
        <StyledSelect
          label="Filter by specification type"
          value={type ?? ''}
          onChange={({ target }) => setType((target.value as EnumSpecificationType) || undefined)}
        >
          <option value="" />
          {Object.values(EnumSpecificationType).map((one) => (
            <option key={one}>{one}</option>
          ))}
        </StyledSelect>
      </div>
      <SpecificationSelectTable chassisSpecID={chassisSpecID} type={type} chosenID={chosenID} choose={choose} />
    </BasicModal>
  );
}
