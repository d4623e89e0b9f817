import { lazily } from '../ui/lazily.tsx';

// The dialogs that an area opens of a higher one, each with its one line. None of them loads before it may be needed.

export const PartCreateModal = lazily(() => import('../parts/dialogs/PartCreateModal.tsx'), 'PartCreateModal', null);
export const PartCopyModal = lazily(() => import('../parts/dialogs/PartCopyModal.tsx'), 'PartCopyModal', null);
export const CreateBopModal = lazily(() => import('../bop/editor/CreateBopModal.tsx'), 'CreateBopModal', null);
