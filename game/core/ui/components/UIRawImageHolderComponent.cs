namespace Oskel.UI.Components;

/// <summary>Loads a picture by its asset address and shows it.</summary>
public class UIRawImageHolderComponent : Component
{
    public Image image = null!;

    AssetHandle<Picture>? handle;

    public Picture? loadedImage => handle?.Asset;

    public void LoadImage(string path)
    {
        image.Enabled = true;
        var previous = handle;
        handle = World.Assets.Load<Picture>(path);
        previous?.Release();
        Show(handle).Forget();
    }

    async Task Show(AssetHandle<Picture> requested)
    {
        var picture = await requested.LoadTask;
        if (handle == requested)
            image.Picture = picture;
    }

    protected override void OnDestroyed() => handle?.Release();
}
