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
        var before = handle;
        handle = World.Assets.Load<Picture>(path);
        before?.Release();
        Show(handle).Forget();
    }

    async Task Show(AssetHandle<Picture> asked)
    {
        var picture = await asked.Task;
        if (handle == asked)
            image.Picture = picture;
    }

    protected override void OnDestroyed() => handle?.Release();
}
