import { useEffect } from 'react';
import { type ToastOptions, type ToastPosition, type ToastTransitionProps, toast } from 'react-toastify';
import { isTest, storageFault } from './settings.ts';

/** Comes and goes at once, since tests wait for it. */
function Still({ isIn, playToast, done, children }: ToastTransitionProps) {
  useEffect(() => {
    if (isIn) playToast();
    else done();
  }, [isIn, playToast, done]);
  return children;
}

const common: ToastOptions = {
  position: 'top-right',
  ...(isTest ? { autoClose: 1500, transition: Still } : { autoClose: 3000 }),
};
const blue: ToastOptions = {
  hideProgressBar: true,
  style: { background: 'rgb(0, 99, 211)', color: 'white', fontSize: 16 },
};

/** The same text never shows twice at once. It begins its time anew, since it now answers something else. */
export const showSuccessNotification = (text: string) =>
  toast.isActive(text) ? toast.update(text, { render: text }) : toast.success(text, { ...common, toastId: text });

export const showPrimaryNotification = (text: string) =>
  toast(text, { ...common, ...blue, autoClose: toRead(text), toastId: text, closeButton: false });

storageFault.tell = () =>
  showPrimaryNotification('The storage of this browser is full. Your settings last until you close the page.');

/** Nobody reads a long text in the time of a short one. */
const toRead = (text: string) => (isTest ? 1500 : Math.max(3000, 60 * text.length));

/** Errors stack, even with the same text. */
export const showErrorNotification = (text: string, position: ToastPosition = 'top-right') =>
  toast.error(text, {
    ...common,
    position,
    autoClose: toRead(text),
    toastId: `${text}-${Date.now()}`,
    closeOnClick: true,
  });

/** What has failed, and below it why. */
export const showFailure = (failed: string, reason?: string) =>
  toast.error(
    <div>
      <p>{failed}</p>
      {reason && reason !== failed && <p className="mt-1 text-sm">{reason}</p>}
    </div>,
    {
      ...common,
      autoClose: toRead(`${failed} ${reason ?? ''}`),
      toastId: `${failed}-${reason}-${Date.now()}`,
      closeOnClick: true,
    },
  );

export const showWeatherConfirmationNotification = (text: string) => toast.info(text, { ...common, ...blue });
export const showWeatherErrorNotification = (text: string) => toast.error(text, { ...common, ...blue });

const Answer = ({ children, onClick }: { children: string; onClick: () => void }) => (
  <button
    type="button"
    className="mt-2 mr-2 cursor-pointer border border-white px-3 py-1 font-semibold"
    onClick={onClick}
  >
    {children}
  </button>
);

/** A question that stays until it is answered. Closing it means no. `copy` leaves it open. */
export const showQuestionNotification = (question: string, yes: string, onYes: () => void, copy?: () => void) =>
  toast.info(
    ({ closeToast }) => (
      <div role="alertdialog" aria-label={question}>
        <p className="max-h-60 overflow-y-auto leading-snug whitespace-pre-line">{question}</p>
        <Answer
          onClick={() => {
            closeToast();
            onYes();
          }}
        >
          {yes}
        </Answer>
        {copy && <Answer onClick={copy}>Copy my text</Answer>}
      </div>
    ),
    {
      ...common,
      ...blue,
      toastId: question,
      autoClose: false,
      closeOnClick: false,
      draggable: false,
    },
  );

/** Whoever comes next at this machine reads nothing that was said to somebody else. */
export const hideNotifications = () => toast.dismiss();
