using System.Runtime.CompilerServices;

namespace Vantor;

public static partial class HelperCore
{
    /// <summary>The latest request to load a picture, for each image object that shows pictures.</summary>
    static readonly ConditionalWeakTable<Image, object> latestRequests = [];

    /// <summary>Shows a picture once it has been loaded, and hides the image until then. If several pictures are requested, the latest request wins.</summary>
    public static Task LoadImageSpriteAsync(Image image, Task<Picture?> task) => ShowWhenLoaded(image, task, task);

    /// <summary>Hides an image until its picture has been loaded. Does nothing more if another picture is requested for the image meanwhile.</summary>
    /// <param name="request">Any object that identifies this request.</param>
    static async Task ShowWhenLoaded(Image image, Task<Picture?> loadTask, object request)
    {
        latestRequests.AddOrUpdate(image, request);
        image.Object.SetActive(false);
        var picture = await loadTask;
        if (image.IsDestroyed || !IsLatestRequest(image, request))
            return;

        image.Picture = picture;
        image.Object.SetActive(picture is not null);
    }

    static bool IsLatestRequest(Image image, object request) => latestRequests.TryGetValue(image, out var last) && last == request;

    /// <summary>
    /// Loads a picture by its asset address and shows it in the image, which is hidden until then. Returns the asset that the image uses now. If another
    /// picture was requested meanwhile, this is the asset of that one. The caller must release it. Releasing it several times does no harm.
    /// </summary>
    public static async Task<AddressableAsset<Picture>> LoadImageSpriteAsync(Image image, string spriteAddressableId)
    {
        var asset = new AddressableAsset<Picture>(spriteAddressableId);
        await ShowWhenLoaded(image, asset.Load(), asset);

        var isShown = !image.IsDestroyed && IsLatestRequest(image, asset);
        if (!isShown)
            asset.Release();
        return FindLatestAsset(image) ?? asset;
    }

    /// <summary>Returns the asset of the picture that was last requested for an image, or null if that picture was requested without an asset.</summary>
    static AddressableAsset<Picture>? FindLatestAsset(Image image) =>
        latestRequests.TryGetValue(image, out var request) ? request as AddressableAsset<Picture> : null;

    /// <summary>Releases the previous picture of an icon, loads and shows another one, and returns its asset.</summary>
    /// <param name="operationHandle">The asset of the previous picture. It is returned if there is no icon.</param>
    public static async Task<AddressableAsset<Picture>?> LoadAdressableIcon(Image? icon, AddressableAsset<Picture>? operationHandle, string addressableID)
    {
        if (icon is null)
            return operationHandle;

        operationHandle?.Release();
        return await LoadImageSpriteAsync(icon, addressableID);
    }

    /// <summary>Shows a player's chosen portrait.</summary>
    /// <param name="handle">The asset of the previous portrait, which is released.</param>
    /// <param name="mood">NONE shows the usual portrait, other values a half-length portrait with this expression.</param>
    public static Task<AddressableAsset<Picture>?> LoadCharacter(int characterIndex, Image? characterImage,
        AddressableAsset<Picture>? handle = null, ExpressionType mood = ExpressionType.NONE)
    {
        var address = $"player_character{characterIndex}";
        if (mood != ExpressionType.NONE)
            address += $"-{mood}-half".ToLowerInvariant();
        return LoadAdressableIcon(characterImage, handle, address);
    }

    /// <summary>Returns the asset for the icon of a league division. The caller must load the asset, and release it later.</summary>
    public static AddressableAsset<Picture> GetDivisionIcon(string divisionId) => new($"division_{divisionId}_icon");
}
