/**
 * Describes which parts the picker lists, and gives the state in which both the bar and the picker
 * start.
 */
export interface PartsFilter {
  userEnumPartTypeID: string;
  userEnumPartStatusID: string;
  partReference: string;
  partNumber: string;
  hideDummyParts: boolean;
  userEnumPartStatusActive: boolean;
}

/**
 * The bar's draft and the applied filter both begin with this object, so they agree before the
 * first Apply.
 */
export const noPartsFilter: PartsFilter = {
  userEnumPartTypeID: '',
  userEnumPartStatusID: '',
  partReference: '',
  partNumber: '',
  hideDummyParts: true,
  userEnumPartStatusActive: true,
};
