import { IonicSafeString } from '@ionic/core/components';

/** The sanitiser loads with the first text that has markup. Without it the framework applies its own, stricter one. */
export async function safeMessage(text: string): Promise<string | IonicSafeString> {
  if (!/[<&]/.test(text)) return text;
  return import('~/services/ui/markup').then(
    ({ sanitizeMarkup }) => new IonicSafeString(sanitizeMarkup(text)),
    () => text,
  );
}
