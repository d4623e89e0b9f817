import { versionText } from '../../domain/version-text.ts';
import { useChassisSpecs } from './useChassisSpecs.ts';

/** The entries of a plain select. */
export const ChassisSpecOptions = () =>
  useChassisSpecs()?.map((spec) => (
    <option key={spec._id} value={spec._id}>
      {spec.name} - {versionText(spec)}
    </option>
  ));
