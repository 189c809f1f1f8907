using static Vantor.UI.UILoadingScreen;

namespace Oskel.UI;

/// <summary>A page that loads its data before it is shown. If it is closed meanwhile, it stays hidden.</summary>
public class CustomUIPage : UIPage
{
    /// <summary>True if a loading overlay covers the screen while the page loads.</summary>
    public bool fadeTransition = true;

    /// <summary>True while the page is visible. It is false while the opened page is still loading.</summary>
    bool isShown;

    /// <summary>How often the page has been opened. This number identifies an opening, because an earlier one may still be loading.</summary>
    int openCount;

    /// <summary>Checks that the page hasn't been closed or opened again since this opening.</summary>
    bool IsStillOpening(int openingNumber) => isPageEnabled && openingNumber == openCount && !IsDestroyed;

    public override void DoPageOpen()
    {
        if (isPageEnabled)
            return;

        isPageEnabled = true;
        openCount++;
        LoadOrClose(openCount).Forget();
    }

    /// <summary>Loads and shows the page. If this fails, closes it and returns to the previous page.</summary>
    async Task LoadOrClose(int openingNumber)
    {
        try
        {
            await LoadPage();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            if (IsStillOpening(openingNumber))
            {
                DoPageClose();
                ReturnFromFailedPage();
            }

            throw;
        }
    }

    public override void DoPageClose()
    {
        isPageEnabled = false;

        // a page that is closed while it loads hasn't been shown yet
        if (!isShown)
            return;

        isShown = false;
        base.DoPageClose();
    }

    /// <summary>Loads the data, and shows the page behind a loading overlay. Completes when the overlay is gone.</summary>
    protected virtual async Task LoadPage()
    {
        var openingNumber = openCount;
        var dataLoading = StartLoadingData();
        if (!IsStillOpening(openingNumber))
        {
            OnCancelPageOpen();
            return;
        }

        Task overlayHiding;
        try
        {
            await SetFadeLoading(isShow: true);
            await dataLoading;
            if (!IsStillOpening(openingNumber))
            {
                OnCancelPageOpen();
                return;
            }

            isShown = true;
            base.DoPageOpen();
            if (fadeTransition)
                SkipOpeningAnimation();
            Send(new OnPageLoad(this));
        }
        finally
        {
            // also hides the overlay if the page was closed meanwhile, or if its data couldn't be loaded
            overlayHiding = SetFadeLoading(isShow: false);
        }

        await overlayHiding;
    }

    /// <summary>Starts to load the page's data. Returns a task that completes when it is loaded.</summary>
    Task StartLoadingData()
    {
        // this overlay only covers the start; another one covers the rest of the loading
        SetMinimalLoading(isShow: true);
        try
        {
            return Object.Get<ILoadPage>()?.Load() ?? Task.CompletedTask;
        }
        finally
        {
            SetMinimalLoading(isShow: false);
        }
    }

    /// <summary>Called when the page was closed before it could be shown.</summary>
    protected virtual void OnCancelPageOpen() { }

    public void SetMinimalLoading(bool isShow) => PageLoadingOverlays.ShowOrHideOverlay(isShow, LoadingScreenType.MINIMAL, sortOrder: 1);

    public Task SetFadeLoading(bool isShow) => fadeTransition ? PageLoadingOverlays.CloseOrOpenScreenGates(isShow) : Task.CompletedTask;
}
