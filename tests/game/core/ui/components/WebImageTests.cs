using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Tests.Game.Core.Ui.Components;

/// <summary>Tests an image whose pictures come from a web server. The server only has the picture "good".</summary>
public sealed class WebImageTests : UiTest
{
    readonly WebApplication server;
    readonly Image image;
    readonly UIWebLoadedImageComponent loader;

    public WebImageTests()
    {
        server = WebApplication.CreateSlimBuilder().Build();
        server.Urls.Add("http://127.0.0.1:0");
        server.MapGet("/good", static () => Results.Bytes(new Picture(3, 2).ToPng()));
        Task.Run(() => server.StartAsync()).Wait();

        image = new SceneObject("picture", Screen).Add<Image>();
        loader = image.Object.Add<UIWebLoadedImageComponent>(component => component.image = image);
    }

    public override void Dispose()
    {
        Task.Run(() => server.DisposeAsync().AsTask()).Wait();
        base.Dispose();
    }

    string GetAddress(string picture) => $"{server.Urls.First()}/{picture}";

    [Fact]
    public void Web_image_is_hidden_while_loading_and_after_a_failed_load()
    {
        Assert.False(image.Enabled);

        // the picture appears when it has loaded
        loader.LoadImage(GetAddress("good"));
        RunUntil(() => image.Enabled);
        Assert.Equal(3, image.Picture!.Width);

        // the old picture must disappear at once when another one is requested
        loader.LoadImage(GetAddress("missing"));
        Assert.False(image.Enabled);

        // files of the device must never be loaded
        loader.LoadImage("file:///etc/hostname");
        StepWorld(30);
        Assert.False(image.Enabled);
        Assert.Null(loader.loadedImage);
    }

    [Fact]
    public void Web_image_stays_hidden_if_the_picture_requested_last_fails_to_load()
    {
        var entry = image.Object.Add<WebImageEntry>(component =>
        {
            component.image = image;
            component.webLoadedImage = loader;
        });

        // the older picture can be loaded, but must not appear in the place of the newer one
        var olderRequest = entry.PreloadTexture(GetAddress("good"));
        var newerRequest = entry.PreloadTexture(GetAddress("missing"));
        RunUntil(() => olderRequest.IsCompletedSuccessfully && newerRequest.IsFaulted);
        Assert.False(image.Enabled);
    }
}
