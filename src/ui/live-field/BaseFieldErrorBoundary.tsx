import { Component } from 'react';
import { Input } from '../Input.tsx';
import { RawBaseField, type RawBaseFieldProps } from './RawBaseField.tsx';

/** `RawBaseField` as screens use it: one value that can't be shown doesn't take the sheet with it. */
export class BaseFieldErrorBoundary extends Component<RawBaseFieldProps, { hasFailed: boolean }> {
  state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  render() {
    if (!this.state.hasFailed) return <RawBaseField {...this.props} />;
    return (
      <Input
        state="error"
        inputSize="condensed"
        disabled
        readOnly
        placeholder="Unexpected error"
        aria-label={this.props['aria-label'] ?? this.props.label ?? 'Unexpected error'}
        className={this.props.className}
      />
    );
  }
}
