using static Vantor.UI.UILoadingScreen;

namespace Oskel.UI;

/// <summary>A page whose content is created each time it opens, and destroyed a second after it closes.</summary>
public class CustomUIPageAddressable : UIBasePage
{
    /// <summary>Seconds until the content of a closed page is destroyed.</summary>
    public const float DELAY_TO_RELEASE = 1;

    /// <summary>Asset address of a template whose root object has a <see cref="UIPage"/>.</summary>
    public string assetReference = "";

    /// <summary>True if a loading overlay covers the screen while the page loads.</summary>
    public bool fadeTransition = true;

    /// <summary>The content of this page. It still exists for a second after the page has closed.</summary>
    public SceneObject? spawnedPage;

    /// <summary>How often the page has been opened. This number identifies an opening, because an earlier one may still be loading.</summary>
    int openCount;

    bool HasContent => spawnedPage.NullIfDestroyed() is not null;

    /// <summary>Checks that the page hasn't been closed or opened again since this opening.</summary>
    protected bool IsStillOpening(int openingNumber) => isPageEnabled && !WasOpenedAgain(openingNumber) && !IsDestroyed;

    /// <summary>Checks whether the page has been opened again since this opening.</summary>
    bool WasOpenedAgain(int openingNumber) => openingNumber != openCount;

    public override void DoPageOpen()
    {
        if (isPageEnabled)
            return;

        isPageEnabled = true;
        openCount++;
        Open(openCount).Forget();
    }

    async Task Open(int openingNumber)
    {
        // LoadPage hides this overlay
        SetMinimalLoading(isShow: true);

        // waits until the page's previous content has been destroyed
        while (HasContent && IsStillOpening(openingNumber))
            await Wait.NextFrame();

        if (IsStillOpening(openingNumber))
        {
            await LoadOrClose(openingNumber);
            return;
        }

        // the page was closed during the wait
        SetMinimalLoading(isShow: false);
        if (!WasOpenedAgain(openingNumber))
            OnCancelPageOpen();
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
            CloseFailedPage(openingNumber);
            throw;
        }
    }

    void CloseFailedPage(int openingNumber)
    {
        if (!IsStillOpening(openingNumber))
            return;

        OnCancelPageOpen();
        ReturnFromFailedPage();
    }

    public override void DoPageClose()
    {
        if (!isPageEnabled)
            return;

        isPageEnabled = false;
        UnloadPageAsync(spawnedPage).Forget();
    }

    /// <summary>Creates the content, loads its data and shows the page.</summary>
    protected virtual async Task LoadPage()
    {
        var openingNumber = openCount;
        var createdContent = await CreateContent(openingNumber);
        if (createdContent is null)
            return;

        var (content, dataLoading) = createdContent.Value;
        if (IsStillOpening(openingNumber))
            await ShowContentWhenLoaded(openingNumber, content, dataLoading);
        else
            DiscardContent(openingNumber, content);
    }

    /// <summary>Creates the content and begins to load its data. Hides the overlay that has covered the screen since the page was opened.</summary>
    /// <returns>The content, and a task that ends when its data is loaded. Null if the content can't be created. The page is closed in this case.</returns>
    async Task<(SceneObject Content, Task DataLoading)?> CreateContent(int openingNumber)
    {
        try
        {
            var content = await World.Assets.Instantiate(assetReference, Object);
            if (content is null)
            {
                VtrLogger.LogException($"Failed to spawn custom addressable page: {Object.Name}");
                CloseFailedPage(openingNumber);
                return null;
            }

            if (!WasOpenedAgain(openingNumber))
                spawnedPage = content;
            PrepareContent(content);
            return (content, content.Get<ILoadPage>()?.Load() ?? Task.CompletedTask);
        }
        finally
        {
            SetMinimalLoading(isShow: false);
        }
    }

    void PrepareContent(SceneObject content)
    {
        content.Get<UIPage>()!.controller = controller;
        content.LocalScale = Vector3.One;
        content.Rect?.FillParent();
    }

    /// <summary>Shows the content behind a loading overlay. Completes when the overlay is gone or, if the page was closed meanwhile, at once.</summary>
    async Task ShowContentWhenLoaded(int openingNumber, SceneObject content, Task dataLoading)
    {
        var isPageShown = false;
        Task overlayHiding;
        try
        {
            await SetFadeLoading(isShow: true);
            await dataLoading;
            isPageShown = IsStillOpening(openingNumber);
            if (isPageShown)
                ShowContent(content);
            else
                DiscardContent(openingNumber, content);
        }
        finally
        {
            // also hides the overlay if the data can't be loaded
            overlayHiding = SetFadeLoading(isShow: false);
        }

        if (isPageShown)
            await overlayHiding;
    }

    void ShowContent(SceneObject content)
    {
        var page = content.Get<UIPage>()!;
        page.SetPageEnableStatus(true);
        if (fadeTransition)
            page.SkipOpeningAnimation();
        Send(new OnPageLoad(page));
    }

    /// <summary>Cleans up after a page was closed while loading. If it has been opened again meanwhile, only the unused content is destroyed.</summary>
    void DiscardContent(int openingNumber, SceneObject content)
    {
        if (WasOpenedAgain(openingNumber))
            UnloadPageAsync(content).Forget();
        else
            OnCancelPageOpen();
    }

    /// <summary>Called when the page was closed before it could be shown.</summary>
    protected virtual void OnCancelPageOpen() => UnloadPageAsync(spawnedPage).Forget();

    /// <summary>Closes the content, and destroys it a second later, after its closing animation.</summary>
    async Task UnloadPageAsync(SceneObject? content)
    {
        if (content is null || content.IsDestroyed)
            return;

        content.Get<UIPage>()!.SetPageEnableStatus(false);
        await Wait.Seconds(DELAY_TO_RELEASE);

        content.Destroy();
        if (spawnedPage == content)
            spawnedPage = null;
    }

    public void SetMinimalLoading(bool isShow) => PageLoadingOverlays.ShowOrHideOverlay(isShow, LoadingScreenType.MINIMAL, sortOrder: 1);

    public Task SetFadeLoading(bool isShow) => fadeTransition ? PageLoadingOverlays.CloseOrOpenScreenGates(isShow) : Task.CompletedTask;
}
