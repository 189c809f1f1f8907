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
        {
            FillImage(loading.Result);
            yield break;
        }

        // a download that takes too long is cancelled, and has no exception
        var reason = loading.Exception?.InnerException?.Message ?? "it took too long";
        Log.Error($"{url}: Error: {reason}");
    }

    /// <summary>Shows a picture that has been loaded already.</summary>
    public void FillImage(Picture texture)
    {
        image.Picture = loadedImage = texture;
        image.Enabled = true;
    }
}
