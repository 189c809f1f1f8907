namespace Oskel.UI.Components;

/// <summary>Fetches pictures from the web.</summary>
public static class WebPictures
{
    const int LargestFile = 8 << 20;

    static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(15), MaxResponseContentBufferSize = LargestFile };

    /// <summary>Fails when the address is none of the web, doesn't answer, or answers with something else.</summary>
    public static Task<Picture> Load(string url) => World.Current.Expect(Task.Run(async () =>
        Uri.TryCreate(url, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp)
            ? PictureFiles.Read(await client.GetByteArrayAsync(address))
            : throw new InvalidDataException("it is no address of the web")));
}
