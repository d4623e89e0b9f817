/*
 * Catches errors thrown while its children render, logs them and shows a warning in their place.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { logger } from '../../frame/base/log.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/** A run sheet that fails leaves the others on the page alone. */
export class RunSheetErrorBoundary extends Component<{ children: ReactNode }, { hasFailed: boolean }> {
  state = { hasFailed: false };

  /**
   * Nothing here sets the flag back, so the warning stays until the boundary is mounted anew.
   */
  static getDerivedStateFromError = () => ({ hasFailed: true });

  componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    logger.error('Uncaught error:', error, componentStack);
  }

  render() {
    return this.state.hasFailed ? <WarningMessage classNames="mt-2" /> : this.props.children;
  }
}
