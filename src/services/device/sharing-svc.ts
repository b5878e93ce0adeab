import { inject, Injectable } from '@angular/core';
import { NativePlugins } from './native-plugins';

/** The phone's share sheet. Fails as the phone does, and in a browser: the callers tell the traveller. */
@Injectable({ providedIn: 'root' })
export class SharingSvc {
  private readonly native = inject(NativePlugins);

  share(message: string, subject: string, file: string, url: string): Promise<void> {
    return this.open({ text: message, title: subject, files: [file], url });
  }

  sharePdfUrl(message: string, subject: string, url: string): Promise<void> {
    return this.open({ text: message, title: subject, url });
  }

  private async open(content: { text: string; title: string; url: string; files?: string[] }): Promise<void> {
    try {
      await this.native.call('Share', 'share', content);
    } catch (failure) {
      const closedByTraveller = failure instanceof Error && failure.message === 'Share canceled';
      if (!closedByTraveller) throw failure;
    }
  }
}
