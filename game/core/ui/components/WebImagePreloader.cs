namespace Vantor;

/// <summary>Fetches pictures from the web before somebody wants to see them.</summary>
public class WebImagePreloader : Component
{
    public Template<WebImageEntry> webImageEntryPrefab = null!;

    readonly List<WebImageEntry> entries = [];

    /// <summary>Ends with the picture; with a failure when there is none.</summary>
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

/// <summary>One picture on its way.</summary>
public class WebImageEntry : Component
{
    public Image image = null!;
    public UIWebLoadedImageComponent webLoadedImage = null!;

    Task<Picture>? newest;

    public async Task<Picture> PreloadTexture(string url)
    {
        image.Enabled = false;
        var loading = newest = WebPictures.Load(url);
        var picture = await loading;
        // the entry may serve another picture by now
        if (newest == loading)
            webLoadedImage.FillImage(picture);
        return picture;
    }
}
