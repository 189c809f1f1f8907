using System.Runtime.CompilerServices;

namespace Vantor;

public static partial class HelperCore
{
    /// <summary>What each image was asked to show last.</summary>
    static readonly ConditionalWeakTable<Image, object> wanted = [];

    /// <summary>Shows a picture once it is there; until then the image is hidden. Of several asked for, the last one stays.</summary>
    public static Task LoadImageSpriteAsync(Image image, Task<Picture?> task) => Show(image, task, task);

    static async Task Show(Image image, Task<Picture?> task, object request)
    {
        wanted.AddOrUpdate(image, request);
        image.Object.SetActive(false);
        var picture = await task;
        if (image.IsDestroyed || !IsWanted(image, request))
            return;
        image.Picture = picture;
        image.Object.SetActive(picture is not null);
    }

    static bool IsWanted(Image image, object request) => wanted.TryGetValue(image, out var last) && last == request;

    /// <summary>The same by address; ends with what the caller gives back.</summary>
    public static async Task<AddressableAsset<Picture>> LoadImageSpriteAsync(Image image, string spriteAddressableId)
    {
        var sprite = new AddressableAsset<Picture>(spriteAddressableId);
        await Show(image, sprite.Load(), sprite);
        if (image.IsDestroyed || !IsWanted(image, sprite))
            sprite.Release();
        // whoever asked twice keeps the newer one, in whatever order they come
        return wanted.TryGetValue(image, out var last) && last is AddressableAsset<Picture> newest ? newest : sprite;
    }

    /// <summary>Shows another picture in the place of the one that the caller holds, and ends with the new one.</summary>
    public static async Task<AddressableAsset<Picture>?> LoadAdressableIcon(Image? icon, AddressableAsset<Picture>? operationHandle, string addressableID)
    {
        if (icon is null)
            return operationHandle;
        operationHandle?.Release();
        return await LoadImageSpriteAsync(icon, addressableID);
    }

    /// <summary>Shows the picture that a player has chosen for himself.</summary>
    /// <param name="mood">Shows him down to the hands, glad or angry.</param>
    public static Task<AddressableAsset<Picture>?> LoadCharacter(int characterIndex, Image? characterImage, AddressableAsset<Picture>? handle = null, ExpressionType mood = ExpressionType.NONE) =>
        LoadAdressableIcon(characterImage, handle, mood == ExpressionType.NONE ? $"player_character{characterIndex}" : $"player_character{characterIndex}-{mood}-half".ToLowerInvariant());

    /// <summary>The picture of a league's division, for its owner to load.</summary>
    public static AddressableAsset<Picture> GetDivisionIcon(string divisionId) => new($"division_{divisionId}_icon");
}
