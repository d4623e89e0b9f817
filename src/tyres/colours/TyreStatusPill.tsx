/*
 * Hands a status's name and colour to the shared pill, missing values included.
 */
import { ColorPill } from '../../ui/ColorPill.tsx';

type TyreStatusPillProps = { status: { name?: string | null; color?: string | null } };

export const TyreStatusPill = ({ status: { name, color } }: TyreStatusPillProps) => (
  <ColorPill text={name} color={color} />
);
