using static Vantor.UI.UILoadingScreen;

namespace Oskel.UI;

/// <summary>A page whose content is created each time it opens, and destroyed a second after it closes.</summary>
public class CustomUIPageAddressable : UIBasePage
{
    public const float DELAY_TO_RELEASE = 1;

    /// <summary>Asset address of a template whose root object has a <see cref="UIPage"/>.</summary>
    public string assetReference = "";

    /// <summary>True if a loading overlay covers the screen while the page loads.</summary>
    public bool fadeTransition = true;

    public SceneObject? spawnedPage;

    int openCount;

    protected bool IsStillOpening(int openingNumber) => isPageEnabled && openingNumber == openCount && !IsDestroyed;

    public override void DoPageOpen()
    {
        if (isPageEnabled)
            return;
        isPageEnabled = true;
        Open(++openCount).Forget();
    }

    async Task Open(int openingNumber)
    {
        SetMinimalLoading(true);
        // waits until the page's previous content has been destroyed
        while (spawnedPage.NullIfDestroyed() is not null && IsStillOpening(openingNumber))
            await Wait.NextFrame();
        if (IsStillOpening(openingNumber))
        {
            await Load(openingNumber);
            return;
        }

        SetMinimalLoading(false);
        if (openingNumber == openCount)
            OnCancelPageOpen();
    }

    async Task Load(int openingNumber)
    {
        try
        {
            await LoadPage();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            CancelFailedOpening(openingNumber);
            throw;
        }
    }

    void CancelFailedOpening(int openingNumber)
    {
        if (!IsStillOpening(openingNumber))
            return;
        OnCancelPageOpen();
        CloseAfterFailure();
    }

    public override void DoPageClose()
    {
        if (!isPageEnabled)
            return;
        isPageEnabled = false;
        UnloadPageAsync(spawnedPage).Forget();
    }

    /// <summary>Creates the content, hides the loading overlay that was shown before this call, loads the data and shows the page.</summary>
    protected virtual async Task LoadPage()
    {
        var openingNumber = openCount;
        SceneObject? spawned;
        UIPage page;
        var loading = Task.CompletedTask;
        try
        {
            spawned = await World.Assets.Instantiate(assetReference, Object);
            if (spawned is null)
            {
                VtrLogger.LogException($"Failed to spawn custom addressable page: {Object.Name}");
                CancelFailedOpening(openingNumber);
                return;
            }

            if (openingNumber == openCount)
                spawnedPage = spawned;
            page = spawned.Get<UIPage>()!;
            page.controller = controller;
            spawned.LocalScale = Vector3.One;
            spawned.Rect?.FillParent();
            loading = spawned.Get<ILoadPage>()?.Load() ?? loading;
        }
        finally
        {
            SetMinimalLoading(false);
        }

        if (!IsStillOpening(openingNumber))
        {
            DiscardContent(openingNumber, spawned);
            return;
        }

        var fading = SetFadeLoading(true);
        try
        {
            await fading;
            await loading;
            if (!IsStillOpening(openingNumber))
            {
                DiscardContent(openingNumber, spawned);
                return;
            }

            page.SetPageEnableStatus(true);
            Send(new OnPageLoad(page));
        }
        finally
        {
            fading = SetFadeLoading(false);
        }

        await fading;
    }

    /// <summary>Cleans up after a page was closed while loading. If it has been opened again meanwhile, only the unused content is destroyed.</summary>
    void DiscardContent(int openingNumber, SceneObject spawned)
    {
        if (openingNumber == openCount)
            OnCancelPageOpen();
        else
            UnloadPageAsync(spawned).Forget();
    }

    /// <summary>Called when the page was closed before it could be shown.</summary>
    protected virtual void OnCancelPageOpen() => UnloadPageAsync(spawnedPage).Forget();

    async Task UnloadPageAsync(SceneObject? content)
    {
        if (content.NullIfDestroyed() is not { } closedContent)
            return;

        closedContent.Get<UIPage>()!.SetPageEnableStatus(false);
        await Wait.Seconds(DELAY_TO_RELEASE);
        closedContent.Destroy();
        if (spawnedPage == closedContent)
            spawnedPage = null;
    }

    public void SetMinimalLoading(bool isShow) => PageLoadingOverlays.ShowOrHideOverlay(isShow, LoadingScreenType.MINIMAL, 1);

    public Task SetFadeLoading(bool isShow) => fadeTransition ? PageLoadingOverlays.CloseOrOpenScreenGates(isShow) : Task.CompletedTask;
}
