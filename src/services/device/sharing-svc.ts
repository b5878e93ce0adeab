/*
 * Both public methods build one record for open, which hands it to the Share plugin on a phone
 * and, without the files, to the browser's own share function elsewhere. A sheet that is closed
 * counts as a normal end; other failures reach the caller.
 */
import { inject, Injectable } from '@angular/core';
import { NativePlugins } from './native-plugins';
import { PlatformInfo } from './platform-info';

/** The share sheet of the phone or browser. Fails as they do, and where a browser has none: the callers tell the traveller. */
@Injectable({ providedIn: 'root' })
export class SharingSvc {
  private readonly native = inject(NativePlugins);
  private readonly platformInfo = inject(PlatformInfo);

  share(message: string, subject: string, file: string, url: string): Promise<void> {
    return this.open({ text: message, title: subject, files: [file], url });
  }

  sharePdfUrl(message: string, subject: string, url: string): Promise<void> {
    return this.open({ text: message, title: subject, url });
  }

  private async open(content: { text: string; title: string; url: string; files?: string[] }): Promise<void> {
    try {
      if (this.platformInfo.isDevice) await this.native.call('Share', 'share', content);
      else await navigator.share({ text: content.text, title: content.title, url: content.url });
    } catch (failure) {
      // The plugin's closed sheet is known by the message, the browser's by the error's name.
      // Without this, a change of mind would look like a failed share.
      const closedByTraveller =
        failure instanceof Error && (failure.message === 'Share canceled' || failure.name === 'AbortError');
      if (!closedByTraveller) throw failure;
    }
  }
}
