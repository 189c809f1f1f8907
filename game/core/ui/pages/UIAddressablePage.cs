namespace Oskel.UI;

/// <summary>A page whose content exists only while it is open.</summary>
public class UIAddressablePage : UIBasePage
{
    /// <summary>Seconds until the content of a closed page is destroyed. This is longer than the page's closing animation.</summary>
    public const float DELAY_TO_RELEASE = 1;

    /// <summary>Asset address of a template whose root object has a <see cref="UIPage"/>.</summary>
    public string assetReference = "";

    /// <summary>The page's content. Null or destroyed while the page is closed.</summary>
    public SceneObject? spawnedPage;

    bool isLoading;
    int closeCount;

    bool HasContent => spawnedPage.NullIfDestroyed() is not null;

    public override void DoPageOpen()
    {
        isPageEnabled = true;
        Open().Forget();
    }

    async Task Open()
    {
        // the content that is already loading will be shown
        if (isLoading)
            return;

        if (!HasContent)
            await LoadContent();

        var hasLoadingFailed = spawnedPage is null;
        if (hasLoadingFailed)
        {
            if (isPageEnabled)
                ReturnFromFailedPage();
            return;
        }

        var page = spawnedPage!.Get<UIPage>()!;
        page.controller = controller;

        // the page may have been closed while its content was loading
        if (isPageEnabled)
            page.SetPageEnableStatus(true);
        else
            Release();
    }

    async Task LoadContent()
    {
        isLoading = true;
        try
        {
            spawnedPage = await World.Assets.Instantiate(assetReference, Object);
        }
        finally
        {
            isLoading = false;
        }

        spawnedPage?.LocalScale = Vector3.One;
        spawnedPage?.Rect?.FillParent();
    }

    public override void DoPageClose()
    {
        isPageEnabled = false;
        if (HasContent && !isLoading)
            Close().Forget();
    }

    /// <summary>Closes the content, and destroys it a second later, unless the page has been opened or closed again meanwhile.</summary>
    async Task Close()
    {
        closeCount++;
        var closeNumber = closeCount;
        spawnedPage!.Get<UIPage>()!.SetPageEnableStatus(false);
        await Wait.Seconds(DELAY_TO_RELEASE);

        var isLastClose = closeNumber == closeCount;
        if (!isPageEnabled && isLastClose)
            Release();
    }

    void Release()
    {
        spawnedPage?.Destroy();
        spawnedPage = null;
    }
}
