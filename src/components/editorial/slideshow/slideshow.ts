/*
 * Shows slides in a scrolling track and moves on by itself until the traveller takes over. Content
 * is loaded at the start and after each change of language, filtered by audience and put into
 * signals; a gate drops answers that are outdated. The scroll position is the single source for
 * the current slide: arrows and timer only scroll the track, and the scroll event then updates the
 * position. That in turn reruns the effect which sets the next timer.
 */
import type { ElementRef, OnInit } from '@angular/core';
import { Component, computed, DestroyRef, effect, inject, input, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { catchError, EMPTY, finalize, mergeMap, startWith, tap } from 'rxjs';
import { TvIcon } from '~/components/ui/tv-icon';
import { AnalyticsHomeAction } from '~/models/analytics/analytics-value';
import type { SliderContent, SliderSlide } from '~/models/api/content-server-messages';
import { NewestAnswer } from '~/models/common/newest-answer';
import { BUILT_IN_SLIDE } from '~/models/editorial/built-in-slide';
import { EditorialFilter } from '~/models/editorial/editorial-filter';
import { pictureFor } from '~/models/editorial/picture-for';
import { SlideshowContext } from '~/models/editorial/slideshow-context';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { PlatformInfo } from '~/services/device/platform-info';
import { EditorialCtaRule } from '~/services/editorial/editorial-cta-rule';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { mayMove } from '~/services/ui/motion';
import { StackView } from '~/services/ui/navigation/stack-view';

/**
 * Lower limit for the speed that comes with the content, in milliseconds.
 */
const SHORTEST_SHOW_MSEC = 2_000;

/** The operator's pictures, one after the other. A tap leads to what a picture tells of. */
@Component({
  selector: 'slideshow',
  imports: [IonSpinner, SentenceCasePipe, TranslatePipe, TvIcon],
  templateUrl: './slideshow.html',
  styleUrl: './slideshow.css',
})
export class SlideshowComponent implements OnInit {
  /** Both are read when the component starts. */
  readonly context = input(SlideshowContext.Home);
  readonly hideIfEmpty = input(false);

  private readonly editorialSvc = inject(EditorialSvc);
  private readonly ctaRule = inject(EditorialCtaRule);
  private readonly auth = inject(AuthSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly translate = inject(TranslateService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly shown = inject(StackView).shown;
  private readonly track = viewChild.required<ElementRef<HTMLElement>>('track');

  private readonly isTablet = inject(PlatformInfo).isTablet;
  private readonly slideDefault = BUILT_IN_SLIDE;
  private readonly answers = new NewestAnswer();
  /**
   * The whole answer, kept for its speed. The slides to be shown are in allSlides, after
   * filtering.
   */
  private readonly sliderData = signal<SliderContent>({ slides: [this.slideDefault] });
  protected readonly allSlides = signal<readonly SliderSlide[]>([this.slideDefault]);
  protected readonly isLoaded = signal(false);
  protected readonly showHeader = computed(() => this.context() === SlideshowContext.Partners);

  private readonly position = signal(0);
  /**
   * Is -1 when there are no slides.
   */
  protected readonly lastSlide = computed(() => this.allSlides().length - 1);
  /**
   * Keeps the index in range when a new answer has fewer slides: position 4 with three slides
   * gives 2, and an empty list gives 0.
   */
  protected readonly currentSlide = computed(() => Math.max(0, Math.min(this.position(), this.lastSlide())));
  /** The pointer or the focus rests on the pictures: they stay. */
  protected readonly isHeld = signal(false);
  /** From then on it is the traveller who turns them. */
  protected readonly isTouched = signal(false);
  /** Not a number when the pictures wait for the traveller. */
  private readonly showTime = computed(() => Math.max(SHORTEST_SHOW_MSEC, parseFloat(String(this.sliderData().speed))));

  constructor() {
    // Sets one timer for one step. Each change of a signal it has read clears that timer and
    // starts a full pause anew. At the last slide it stops rather than going back to the first. A
    // missing speed is parsed to NaN, which Math.max passes on, so no timer is set.
    effect((onCleanup) => {
      const next = this.currentSlide() + 1;
      const isInUse = !this.shown() || this.isHeld() || this.isTouched();
      if (isInUse || next > this.lastSlide() || isNaN(this.showTime()) || !mayMove()) return;
      const timer = setTimeout(() => this.showSlide(next), this.showTime());
      onCleanup(() => clearTimeout(timer));
    });
  }

  ngOnInit(): void {
    // Starts here and not in the constructor, because load reads an input. Outside the injection
    // context takeUntilDestroyed needs the DestroyRef passed to it.
    this.translate.onLangChange
      .pipe(
        startWith(null),
        mergeMap(() => this.load()),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
  }

  onSlideClicked({ deeplink_type: type, deeplink_params: params }: SliderSlide): void {
    if (!type) return;
    // Only taps on the home page are counted as such; the link is followed in every context.
    if (this.context() === SlideshowContext.Home) {
      void this.analyticsSvc.trackEventHomeClick(AnalyticsHomeAction.HomeHero);
    }
    this.ctaRule.followForCustomer({ deeplink_type: type.trim(), deeplink_params: params });
  }

  nextSlide(): void {
    this.isTouched.set(true);
    // May point past the last slide, where showSlide finds nothing and stays put.
    this.showSlide(this.currentSlide() + 1);
  }

  previousSlide(event: Event): void {
    event.stopPropagation();
    this.isTouched.set(true);
    this.showSlide(Math.max(0, this.currentSlide() - 1));
  }

  protected pictureOf(slide: SliderSlide): string | undefined {
    return pictureFor(slide, this.isTablet);
  }

  /** The built-in picture stands in for one that is missing or does not come. */
  protected onPictureLost({ target }: Event): void {
    const builtIn = this.pictureOf(this.slideDefault)!;
    const image = target as HTMLImageElement;
    // Compares the attribute as written, since the src property gives the resolved address. If the
    // built-in picture itself fails, the source is left alone and the error can't repeat
    // endlessly.
    if (image.getAttribute('src') !== builtIn) image.src = builtIn;
  }

  protected onScroll(): void {
    const { scrollLeft, clientWidth } = this.track().nativeElement;
    // Rounds to the nearest slide: 600 scrolled at a width of 390 is 1.54, hence slide 2. A track
    // without width is skipped, as it can't be divided by.
    if (clientWidth > 0) this.position.set(Math.round(scrollLeft / clientWidth));
  }

  private showSlide(index: number): void {
    const track = this.track().nativeElement;
    // Gives null for an index outside the track, and then nothing scrolls.
    const slide = track.children.item(index);
    if (slide instanceof HTMLElement) track.scrollTo({ left: slide.offsetLeft });
  }

  private load(): Observable<unknown> {
    const accept = this.answers.ask();
    this.isLoaded.set(false);
    // A failure becomes an empty result, so the slides stay and the next change of language still
    // loads. finalize ends the waiting after success and failure alike.
    return this.getContent().pipe(
      tap((content) => accept(() => this.showContent(content))),
      catchError(() => EMPTY),
      finalize(() => this.isLoaded.set(true)),
    );
  }

  private getContent(): Observable<SliderContent> {
    // Has no default, so a further context needs a case of its own.
    switch (this.context()) {
      case SlideshowContext.Home:
        return this.editorialSvc.getHomeSliderContent();
      case SlideshowContext.Partners:
        return this.editorialSvc.getPartnersSliderContent();
      case SlideshowContext.SitecorePromo:
        return this.editorialSvc.getSitecorePromoSliderContent();
      case SlideshowContext.CarnetShop:
        return this.editorialSvc.getCarnetShopSliderContent('consumer');
      case SlideshowContext.CarnetBusinessShop:
        return this.editorialSvc.getCarnetShopSliderContent('business');
    }
  }

  private showContent(content: SliderContent): void {
    const audience = EditorialFilter.Loyalty2EditorialFilterLevel(this.auth);
    const slides = EditorialFilter.GetContentsByFilterLevel(content.slides, audience);
    this.sliderData.set(content);
    // The built-in slide steps in when the filter leaves nothing, unless hideIfEmpty asks for an
    // empty list.
    this.allSlides.set(slides.length > 0 || this.hideIfEmpty() ? slides : [this.slideDefault]);
  }
}
