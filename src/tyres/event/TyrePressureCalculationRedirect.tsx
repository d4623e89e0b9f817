/*
 * Redirects to the pressure calculation's index path, replacing the history entry so that Back
 * does not return here.
 */
import { Navigate } from 'react-router';
import { tyrePressureCalculationPaths } from '../../frame/base/paths.ts';

export const TyrePressureCalculationRedirect = () => (
  <Navigate to={tyrePressureCalculationPaths.getIndexPath()} replace />
);
