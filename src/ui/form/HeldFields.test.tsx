/*
 * Plays a save that is interrupted by a question, and checks where the focus ends up. Enter
 * submits the dialog's form, whose loading state holds its fields while the question is open;
 * going back ends the loading, and the focus must return to the field that was being typed in.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { useQuestion } from '../../records/useQuestion.tsx';
import { ModalFormRHC } from './ModalFormRHC.tsx';

test('who goes back from a question that a save asks, goes on in the same field', async () => {
  function Form() {
    const [isSaving, setSaving] = useState(false);
    const { ask, question } = useQuestion();
    async function save() {
      // Set before the question opens, so that the fields are held while the save waits for its
      // answer.
      setSaving(true);
      await ask({ text: 'Somebody else has changed it.', yes: 'Save mine' });
      setSaving(false);
    }
    return (
      <>
        <ModalFormRHC
          title="Limits"
          open
          onClose={() => {}}
          onSubmit={(event) => {
            event.preventDefault();
            void save();
          }}
          formDefaultProps={{ loading: isSaving }}
        >
          <input aria-label="Weight" />
          <input aria-label="Power" />
        </ModalFormRHC>
        {question}
      </>
    );
  }
  render(<Form />);
  const power = await screen.findByLabelText('Power');
  await userEvent.type(power, '390{Enter}');
  await userEvent.click(await screen.findByRole('button', { name: 'Back' }));
  // The focus is only checked once the question has gone.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Back' })).toBeNull());
  await waitFor(() => expect(document.activeElement).toBe(power));
});
