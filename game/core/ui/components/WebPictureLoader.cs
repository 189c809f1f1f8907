namespace Oskel.UI.Components;

/// <summary>Downloads pictures from the web.</summary>
public static class WebPictureLoader
{
    const int MaxFileBytes = 8 * 1024 * 1024;

    static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(15), MaxResponseContentBufferSize = MaxFileBytes };

    /// <summary>Downloads a picture. Fails if the URL isn't a web address, doesn't answer, or doesn't return a picture.</summary>
    public static Task<Picture> Load(string url) => World.Current.TrackTask(Task.Run(() => Download(url)));

    static async Task<Picture> Download(string url)
    {
        var isAddress = Uri.TryCreate(url, UriKind.Absolute, out var address);
        var isWebAddress = isAddress && (address!.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp);
        if (!isWebAddress)
            throw new InvalidDataException("it is no address of the web");

        return PictureFiles.Decode(await client.GetByteArrayAsync(address));
    }
}
