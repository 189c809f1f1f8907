namespace Oskel.UI.Components;

/// <summary>Downloads pictures from the web.</summary>
public static class WebPictureLoader
{
    const int MaxFileSize = 8 << 20;

    static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(15), MaxResponseContentBufferSize = MaxFileSize };

    /// <summary>Downloads a picture. Fails if the URL isn't a web address, doesn't answer, or doesn't return a picture.</summary>
    public static Task<Picture> Load(string url) => World.Current.TrackTask(Task.Run(async () =>
        Uri.TryCreate(url, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp)
            ? PictureFiles.Decode(await client.GetByteArrayAsync(address))
            : throw new InvalidDataException("it is no address of the web")));
}
