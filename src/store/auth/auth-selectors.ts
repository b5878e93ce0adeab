import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { AuthState } from './auth-reducer';

const storeAuth = createFeatureSelector<AuthState>('auth');

/** The customer who is logged in. */
export const storeAgent = createSelector(storeAuth, ({ Agent }) => Agent);
