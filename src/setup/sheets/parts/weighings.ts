/*
 * Arranges four weighings of a car in two columns of two blocks, where each sheet words the titles
 * of the second.
 */
import type { Block } from '../car.ts';
import { masses } from './masses.tsx';

/** The last two columns of many sheets. */
export const weighings = (regulation: string, team: string): readonly (readonly Block[])[] => [
  [masses('massSetup', 'Setup Mass'), masses('massOutOfGarage', 'Out Of Garage Mass')],
  [masses('massRegulation', regulation), masses('massTeam', team)],
];
export const usualWeighings = weighings('Regulation Mass', 'Team Mass');
