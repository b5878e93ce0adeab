import { ErrorApi } from '~/models/api/error-api';
import { Login, LoginFail } from '~/store/auth/auth-actions';
import { PageRedirect } from '~/store/ui/ui-actions';
import { hideSecrets } from './provide-app-store';

it('shows the inspection tool neither passwords nor payments', () => {
  const shown = [
    Login({ username: 'anna', password: 'secret' }),
    LoginFail(new ErrorApi({ code: 1, contextData: { AccountNumber: 'secret' } })),
  ].map(hideSecrets);
  expect(shown).toMatchObject([{ payload: { username: 'anna' } }, { payload: { code: 1 } }]);
  expect(JSON.stringify(shown)).not.toContain('secret');

  const harmless = PageRedirect({ page: 'HomePage' });
  expect(hideSecrets(harmless)).toBe(harmless);
});
