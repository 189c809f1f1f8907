using static Vantor.UI.UILoadingScreen;

namespace Oskel.UI;

/// <summary>A page that loads its data before it is shown. If it is closed meanwhile, it stays hidden.</summary>
public class CustomUIPage : UIPage
{
    /// <summary>Covers the screen while the page loads.</summary>
    public bool fadeTransition = true;

    bool isShown;
    int openings;

    bool IsWanted(int opening) => isPageEnabled && opening == openings && !IsDestroyed;

    public override void DoPageOpen()
    {
        if (isPageEnabled)
            return;
        isPageEnabled = true;
        Open(++openings).Forget();
    }

    async Task Open(int opening)
    {
        try
        {
            await LoadPage();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            if (IsWanted(opening))
            {
                // the page may already be visible, if one of its opening callbacks has failed
                DoPageClose();
                GiveUp();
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
        var opening = openings;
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
        if (!IsWanted(opening))
        {
            OnCancelPageOpen();
            return;
        }
        var fading = SetFadeLoading(true);
        try
        {
            await fading;
            await loading;
            if (!IsWanted(opening))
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

    public void SetMinimalLoading(bool isShow) => PageOverlays.Ask(isShow, LoadingScreenType.MINIMAL, 1);

    public Task SetFadeLoading(bool isShow) => fadeTransition ? PageOverlays.Fade(isShow) : Task.CompletedTask;
}
