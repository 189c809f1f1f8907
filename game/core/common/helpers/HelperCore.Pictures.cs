using Engine;
using Engine.Platform;
using Vantor.AddressableSystem;

namespace Vantor;

public static partial class HelperCore
{
    /// <summary>Shows a picture once it is there; until then the image is hidden.</summary>
    public static async Task LoadImageSpriteAsync(Image image, Task<Picture?> task)
    {
        image.Object.SetActive(false);
        image.Picture = await task;
        image.Object.SetActive(true);
    }

    /// <summary>The same by address; ends with what the caller gives back.</summary>
    public static async Task<IDisposable> LoadImageSpriteAsync(Image image, string spriteAddressableId)
    {
        var sprite = new AddressableAsset<Picture>(spriteAddressableId);
        await LoadImageSpriteAsync(image, sprite.Load());
        return sprite;
    }

    /// <summary>Shows the picture that a player has chosen for himself.</summary>
    public static async Task LoadCharacter(int characterIndex, Image characterImage)
    {
        var portrait = World.Current.Assets.Load<Picture>($"player_character{characterIndex}");
        if (await portrait.Task is { } picture && !characterImage.IsDestroyed)
        {
            characterImage.Picture = picture;
            characterImage.Object.SetActive(true);
        }
        portrait.Release();
    }
}
