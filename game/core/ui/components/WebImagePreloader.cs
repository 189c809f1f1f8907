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

    /// <summary>Downloads a picture, and shows it in the entry's image. The task fails if it can't be loaded.</summary>
    public async Task<Picture> PreloadTexture(string url)
    {
        image.Enabled = false;
        var request = WebPictureLoader.Load(url);
        latestRequest = request;
        var picture = await request;

        // the entry is pooled, and may already be loading another picture
        var isLatestRequest = latestRequest == request;
        if (isLatestRequest)
            webLoadedImage.FillImage(picture);
        return picture;
    }
}
