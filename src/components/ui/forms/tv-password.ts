import { Component, input, signal } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { TvField } from '~/components/ui/forms/tv-field';
import { TvIcon } from '~/components/ui/tv-icon';
import { TrimInputTextDirective } from '~/directives/ui/trim-input-text';

/** The field of a form in which a new password is chosen, and can be read while it is typed. */
@Component({
  selector: 'tv-password',
  imports: [FormField, TranslatePipe, TrimInputTextDirective, TvField, TvIcon],
  template: `
    <tv-field [label]="label()" [hint]="hint()">
      <input
        trimInputText
        autocomplete="new-password"
        autocapitalize="none"
        enterkeyhint="next"
        [type]="isShown() ? 'text' : 'password'"
        [formField]="field()"
      />
      <button
        end
        type="button"
        class="tv-icon-button"
        [attr.aria-label]="(isShown() ? 'LOGIN.HIDE_PASSWORD' : 'LOGIN.SHOW_PASSWORD') | translate"
        (click)="isShown.set(!isShown())"
      >
        <tv-icon [name]="isShown() ? 'eye-off' : 'eye'" />
      </button>
    </tv-field>
  `,
})
export class TvPassword {
  readonly field = input.required<FieldTree<string>>();
  readonly label = input.required<string>();
  readonly hint = input('');

  protected readonly isShown = signal(false);
}
