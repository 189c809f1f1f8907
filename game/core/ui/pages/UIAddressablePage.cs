namespace Oskel.UI;

/// <summary>A page whose content exists only while it is open.</summary>
public class UIAddressablePage : UIBasePage
{
    /// <summary>Seconds until the content of a closed page is destroyed. This is longer than the page's closing animation.</summary>
    public const float DELAY_TO_RELEASE = 1;

    /// <summary>Asset address of a template whose root object has a <see cref="UIPage"/>.</summary>
    public string assetReference = "";

    public SceneObject? spawnedPage;

    bool isLoading;
    int closeCount;

    public override void DoPageOpen()
    {
        isPageEnabled = true;
        Open().Forget();
    }

    async Task Open()
    {
        if (isLoading)
            return;

        if (spawnedPage.NullIfDestroyed() is null)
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

            if (spawnedPage is null)
            {
                if (isPageEnabled)
                    CloseAfterFailure();
                return;
            }

            spawnedPage.LocalScale = Vector3.One;
            spawnedPage.Rect?.FillParent();
        }

        var page = spawnedPage!.Get<UIPage>()!;
        page.controller = controller;
        if (isPageEnabled)
            page.SetPageEnableStatus(true);
        else
            Release();
    }

    public override void DoPageClose()
    {
        isPageEnabled = false;
        if (!isLoading && spawnedPage.NullIfDestroyed() is not null)
            Close().Forget();
    }

    async Task Close()
    {
        var closing = ++closeCount;
        spawnedPage!.Get<UIPage>()!.SetPageEnableStatus(false);
        await Wait.Seconds(DELAY_TO_RELEASE);
        if (!isPageEnabled && closing == closeCount)
            Release();
    }

    void Release()
    {
        spawnedPage?.Destroy();
        spawnedPage = null;
    }
}
