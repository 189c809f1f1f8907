namespace Oskel.UI.Components;

/// <summary>Loads a picture from the web and shows it. The image is hidden until then.</summary>
public class UIWebLoadedImageComponent : Component
{
    public Image image = null!;

    public Picture? loadedImage { get; private set; }

    protected override void OnCreated() => image.Enabled = loadedImage is not null;

    /// <summary>Starts to load a picture. The result of an earlier request is ignored.</summary>
    public void LoadImage(string url)
    {
        loadedImage = null;
        image.Enabled = false;
        StartRoutine(nameof(LoadImage), DownloadImage(url));
    }

    IEnumerator DownloadImage(string url)
    {
        var loading = WebPictureLoader.Load(url);
        yield return new WaitUntil(() => loading.IsCompleted);
        if (loading.IsCompletedSuccessfully)
            FillImage(loading.Result);
        else
            Log.Error($"{url}: Error: {loading.Exception?.InnerException?.Message ?? "it took too long"}");
    }

    public void FillImage(Picture texture)
    {
        image.Picture = loadedImage = texture;
        image.Enabled = true;
    }
}
