/*
 * Draws one session type: its name, the folder level, and lists for the expressions, the file
 * extensions and the literals to ignore. It keeps no state of its own, since each field and list
 * is bound to the form by a path made from `index`; only the removal goes back to the owner,
 * through `onRemove`. Under each expression stand its warnings and a tester. The warnings are mere
 * text and take no part in the validation of the form.
 */
import { IconButton } from '../../../ui/Button.tsx';
import { Trash2 } from '../../../ui/icons.ts';
import { InputFormField } from '../../../ui/stateful-form/InputFormField.tsx';
import { Hint } from '../../forms/Hint.tsx';
import { ConfigBox } from './ConfigSection.tsx';
import { NameField } from './NameField.tsx';
import { sessionTypes } from './named-records.ts';
import { RegexTester } from './RegexTester.tsx';
import { TextList } from './TextList.tsx';

/**
 * `index` has to be the present place in the list of session types, as it decides which record is
 * edited.
 */
type SessionTypeEditorProps = { index: number; onRemove: () => void };

/** How the data files of one kind are recognised. */
export function SessionTypeEditor({ index, onRemove }: SessionTypeEditorProps) {
  // Made anew with each render, because the index falls when an earlier session type is removed:
  // the third one moves from `.2` to `.1`. The checks under an expression search its text and heed
  // the case: one that contains `NRun` and `Contestant` shows no warning, one that contains only
  // `nrun` shows both.
  const name = `${sessionTypes.list}.${index}`;
  return (
    <div className="flex flex-col gap-2 rounded-sm border border-line bg-page p-2">
      <div className="flex items-center gap-2">
        <NameField of={sessionTypes} index={index} />
        <InputFormField
          name={`${name}.folderUpLevel`}
          as="number"
          label={
            <span className="inline-flex items-center gap-1">
              folderUpLevel:
              <Hint text="Which folder should the service use for defining the runs. If you use a 'one run per file' data system this is 0. If the data system is 'one file per lap' you can use the parent folder to define the run. WinTax for example groups the data into runs where a folder up level of 2 is required." />
            </span>
          }
        />
        <IconButton
          icon={Trash2}
          label="Remove session type"
          isBesideField
          className="enabled:hover:text-error"
          onClick={onRemove}
        />
      </div>
      <ConfigBox
        title="regExpressions:"
        hint="The regular expressions are used to obtain information from the file name. Information like run number, driver or car should be available to enable the car data service to find the correct contestant and runsheet in the database."
      >
        <TextList
          name={`${name}.regExpressions`}
          label="regExpression"
          addText="Add regExpression"
          below={(expression) => (
            <div className="mb-2 flex flex-col gap-1 pr-7">
              {!expression.includes('NRun') && <Warning text="NRun is required in regex." />}
              {!/Driver|Contestant/.test(expression) && <Warning text="Driver or Contestant is required in regex." />}
              <RegexTester expression={expression} />
            </div>
          )}
        />
      </ConfigBox>
      <div className="grid gap-2 sm:grid-cols-2">
        <ConfigBox title="File extention:" hint="Add all the file extention(s) your data system is using">
          <TextList name={`${name}.exts`} label="ext" addText="Add ext" />
        </ConfigBox>
        <ConfigBox
          title="ignoreLiterals:"
          hint="If these strings are present in the file name, the file will be ignored. Useful for fireups and runups"
        >
          <TextList name={`${name}.ignoreLiterals`} label="ignoreLiteral" addText="Add ignoreLiteral" />
        </ConfigBox>
      </div>
    </div>
  );
}

/**
 * A constant may stand below the editor that uses it, because it is read only when the editor
 * renders, after the whole module has run.
 */
const Warning = ({ text }: { text: string }) => <span className="text-xs text-error">{text}</span>;
