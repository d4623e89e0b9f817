import { Component, type ErrorInfo, type ReactNode } from 'react';
import { useLocation } from 'react-router';
import { WarningMessage } from '../ui/WarningMessage.tsx';
import { logger } from './base/log.ts';

type BoundaryProps = { path: string; children: ReactNode };
type BoundaryState = { path: string; failed: boolean };

class Boundary extends Component<BoundaryProps, BoundaryState> {
  state = { path: this.props.path, failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  /** Another path is another chance. */
  static getDerivedStateFromProps({ path }: BoundaryProps, state: BoundaryState) {
    return path === state.path ? null : { path, failed: false };
  }

  componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    logger.error('Uncaught error:', error, componentStack);
  }

  render() {
    return this.state.failed ? <WarningMessage isFullWidth /> : this.props.children;
  }
}

/** A screen that fails leaves the rest of the window alone, and only until the person goes elsewhere. */
export function AppErrorBoundary({ children }: { children: ReactNode }) {
  const { pathname } = useLocation();
  return <Boundary path={pathname}>{children}</Boundary>;
}
