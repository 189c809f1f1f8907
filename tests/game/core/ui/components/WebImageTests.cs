using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Tests.Game.Core.Ui.Components;

public sealed class WebImageTests : UiTest
{
    [Fact]
    public void Web_image_is_hidden_while_loading_and_after_a_failed_load()
    {
        // a web server that only has the picture "good"
        var cancelled = TestContext.Current.CancellationToken;
        var web = WebApplication.CreateSlimBuilder().Build();
        web.Urls.Add("http://127.0.0.1:0");
        web.MapGet("/good", static () => Results.Bytes(new Picture(3, 2).ToPng()));
        Task.Run(() => web.StartAsync(cancelled), cancelled).Wait(cancelled);
        var address = web.Urls.First() + "/";

        var image = new SceneObject("picture", Screen).Add<Image>();
        var loader = image.Object.Add<UIWebLoadedImageComponent>(component => component.image = image);
        Assert.False(image.Enabled);

        // the picture appears when it has loaded
        loader.LoadImage(address + "good");
        RunUntil(() => image.Enabled);
        Assert.Equal(3, image.Picture!.Width);

        // the old picture must disappear at once when another one is requested
        loader.LoadImage(address + "missing");
        Assert.False(image.Enabled);

        // files of the device must never be loaded
        loader.LoadImage("file:///etc/hostname");
        StepWorld(30);
        Assert.False(image.Enabled);
        Assert.Null(loader.loadedImage);

        // a picture must not appear if another one was requested after it, even if that one can't be loaded
        var entry = image.Object.Add<WebImageEntry>(component =>
        {
            component.image = image;
            component.webLoadedImage = loader;
        });
        var olderRequest = entry.PreloadTexture(address + "good");
        var newerRequest = entry.PreloadTexture(address + "missing");
        RunUntil(() => olderRequest.IsCompletedSuccessfully && newerRequest.IsFaulted);
        Assert.False(image.Enabled);

        Task.Run(() => web.DisposeAsync().AsTask(), cancelled).Wait(cancelled);
    }
}
