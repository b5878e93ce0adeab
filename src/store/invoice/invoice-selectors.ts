import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { InvoiceState } from './invoice-state';

export const storeInvoice = createFeatureSelector<InvoiceState>('invoice');
export const storeInvoiceProfiles = createSelector(storeInvoice, ({ profiles }) => profiles);
