/*
 * An address input that tidies what was typed when the focus leaves it, and tells its parent about
 * real changes. The advice about the expected format is a hint and doesn't block the form;
 * `required` and the pattern do that.
 */
import { useRef, useState } from 'react';
import { FormRow } from '../../ui/FormRow.tsx';
import { Input } from '../../ui/Input.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { deployment } from '../deployment.ts';

/** Every character that an address may hold, and blanks around it. */
const uriCharacters = " *[A-Za-z0-9\\-._~:\\/?#\\[\\]@!$&'\\(\\)*+,;=]* *";

const isCustomerAddress = (address: string) =>
  !address || address.replace(/^https?:\/\//, '').endsWith(`.${deployment.customerDomain}`);

type ServerAddressFieldProps = {
  /**
   * Read at mount; a later change of it doesn't reach the field.
   */
  initial?: string;
  /** Says when the address is none of a customer's server. It may be right all the same. */
  advises?: boolean;
  /**
   * Also accepts an address that contains the relay marker anywhere, which just spares it the
   * advice.
   */
  acceptsRelay?: boolean;
  readOnly?: boolean;
  autoFocus?: boolean;
  /** Not told of an address that is still the same. */
  onLeave?: (address: string) => void;
};

export function ServerAddressField({
  initial = '',
  advises,
  acceptsRelay,
  readOnly,
  autoFocus,
  onLeave,
}: ServerAddressFieldProps) {
  const [address, setAddress] = useState(initial);
  // The address last reported. From "a" to "b" calls `onLeave("b")` once; another blur with "b"
  // calls nothing.
  const left = useRef(initial);
  const typed = address.trim();
  const isExpected = isCustomerAddress(typed) || (acceptsRelay && typed.includes(deployment.relayMarker));
  return (
    <>
      <FormRow label="Server address" required>
        <Input
          name="address"
          required
          readOnly={readOnly}
          autoFocus={autoFocus}
          autoComplete="off"
          spellCheck={false}
          pattern={uriCharacters}
          title="An address without blanks, such as team.example:8347"
          value={address}
          onChange={(event) => setAddress(event.target.value)}
          onBlur={() => {
            // Before the comparison, so that added blanks vanish even when the address is the
            // same.
            setAddress(typed);
            if (typed === left.current) return;
            left.current = typed;
            onLeave?.(typed);
          }}
        />
      </FormRow>
      {advises && !isExpected && (
        <WarningMessage isFullWidth level="yellow" condensed>
          Server address should be in the format *.{deployment.customerDomain}
        </WarningMessage>
      )}
    </>
  );
}
