using System.Net;
using System.Net.Sockets;

namespace Tests.Game.Core.Ui.Components;

public sealed class WebImageTests : UiTest
{
    [Fact]
    public void A_picture_of_the_web_shows_once_it_is_there_and_a_failed_one_never_shows_another()
    {
        using var web = new HttpListener();
        var finder = new TcpListener(IPAddress.Loopback, 0);
        finder.Start();
        var address = $"http://127.0.0.1:{((IPEndPoint)finder.LocalEndpoint).Port}/";
        finder.Stop();
        web.Prefixes.Add(address);
        web.Start();
        web.BeginGetContext(Answer, web);
        var image = new SceneObject("picture", Screen).Add<Image>();
        var loader = image.Object.Add<UIWebLoadedImageComponent>(one => one.image = image);
        Assert.False(image.Enabled);
        loader.LoadImage(address + "good");
        Wait(() => image.Enabled);
        Assert.Equal(3, image.Picture!.Width);
        loader.LoadImage(address + "missing");
        Assert.False(image.Enabled);
        loader.LoadImage("file:///etc/hostname");
        Step(30);
        Assert.Equal((false, null), (image.Enabled, loader.loadedImage));
        var entry = image.Object.Add<WebImageEntry>(one => (one.image, one.webLoadedImage) = (image, loader));
        var (older, newer) = (entry.PreloadTexture(address + "good"), entry.PreloadTexture(address + "missing"));
        Wait(() => older.IsCompletedSuccessfully && newer.IsFaulted);
        Assert.False(image.Enabled);

        void Answer(IAsyncResult result)
        {
            if (!web.IsListening)
                return;
            var context = web.EndGetContext(result);
            web.BeginGetContext(Answer, web);
            context.Response.StatusCode = context.Request.Url!.AbsolutePath == "/good" ? 200 : 404;
            context.Response.Close(new Picture(3, 2).ToPng(), willBlock: true);
        }
    }

    void Wait(Func<bool> isTrue)
    {
        for (var tries = 0; tries < 500 && !isTrue(); tries++)
        {
            Thread.Sleep(10);
            Step();
        }
        Assert.True(isTrue());
    }
}
