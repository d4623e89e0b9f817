import { useChassisSpecs } from './useChassisSpecs.ts';

/** The entries of a plain select. */
export const ChassisSpecOptions = () =>
  useChassisSpecs()?.map(({ _id, name, version }) => (
    <option key={_id} value={_id}>
      {name} - {version}
    </option>
  ));
