using static Vantor.UI.UILoadingScreen;

namespace Oskel.UI;

/// <summary>A page that loads its data before it is shown. If it is closed meanwhile, it stays hidden.</summary>
public class CustomUIPage : UIPage
{
    /// <summary>True if a loading overlay covers the screen while the page loads.</summary>
    public bool fadeTransition = true;

    bool isShown;
    int openCount;

    bool IsStillOpening(int opening) => isPageEnabled && opening == openCount && !IsDestroyed;

    public override void DoPageOpen()
    {
        if (isPageEnabled)
            return;
        isPageEnabled = true;
        Open(++openCount).Forget();
    }

    async Task Open(int opening)
    {
        try
        {
            await LoadPage();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            if (IsStillOpening(opening))
            {
                // hides the page, because it may already have been visible when the failure occurred
                DoPageClose();
                CloseAfterFailure();
            }

            throw;
        }
    }

    public override void DoPageClose()
    {
        isPageEnabled = false;
        if (!isShown)
            return;

        isShown = false;
        base.DoPageClose();
    }

    protected virtual async Task LoadPage()
    {
        var opening = openCount;
        var loading = Task.CompletedTask;
        SetMinimalLoading(true);
        try
        {
            loading = Object.Get<ILoadPage>()?.Load() ?? loading;
        }
        finally
        {
            SetMinimalLoading(false);
        }

        if (!IsStillOpening(opening))
        {
            OnCancelPageOpen();
            return;
        }

        var fading = SetFadeLoading(true);
        try
        {
            await fading;
            await loading;
            if (!IsStillOpening(opening))
            {
                OnCancelPageOpen();
                return;
            }

            isShown = true;
            base.DoPageOpen();
            Send(new OnPageLoad(this));
        }
        finally
        {
            fading = SetFadeLoading(false);
        }

        await fading;
    }

    /// <summary>Called when the page was closed before it could be shown.</summary>
    protected virtual void OnCancelPageOpen() { }

    public void SetMinimalLoading(bool isShow) => PageLoadingOverlays.ShowOrHideOverlay(isShow, LoadingScreenType.MINIMAL, 1);

    public Task SetFadeLoading(bool isShow) => fadeTransition ? PageLoadingOverlays.CloseOrOpenScreenGates(isShow) : Task.CompletedTask;
}
