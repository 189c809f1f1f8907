namespace Vantor;

/// <summary>Downloads pictures from the web before they are needed.</summary>
public class WebImagePreloader : Component
{
    public PooledTemplate<WebImageEntry> webImageEntryPrefab = null!;

    readonly List<WebImageEntry> entries = [];

    /// <summary>Downloads a picture. The task fails if it can't be loaded.</summary>
    public Task<Picture> PreloadTexture(string url)
    {
        var entry = webImageEntryPrefab.Take(Object);
        entries.Add(entry);
        return entry.PreloadTexture(url);
    }

    public void DespawnEntries()
    {
        foreach (var entry in entries)
            webImageEntryPrefab.Return(entry);
        entries.Clear();
    }
}

/// <summary>A single download of a <see cref="WebImagePreloader"/>.</summary>
public class WebImageEntry : Component
{
    public Image image = null!;
    public UIWebLoadedImageComponent webLoadedImage = null!;

    Task<Picture>? latestRequest;

    public async Task<Picture> PreloadTexture(string url)
    {
        image.Enabled = false;
        var loading = latestRequest = WebPictureLoader.Load(url);
        var picture = await loading;

        // the entry is pooled, and may already be loading another picture
        if (latestRequest == loading)
            webLoadedImage.FillImage(picture);
        return picture;
    }
}
