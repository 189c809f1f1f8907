using static Vantor.UI.UILoadingScreen;

namespace Vantor;

public static class HelperGallery
{
    /// <summary>Returns the loading screen that is shown when a gallery opens or closes. It is the same for all types of galleries.</summary>
    public static LoadingScreenType GetGalleryLoadingType(GalleryType galleryType) => LoadingScreenType.GATE_TRANSITION;

    /// <summary>Returns the items of a room in the form in which they are sent to the server.</summary>
    public static List<GalleryItemRequest> ConvertItemsData(List<GalleryItemData> items) => items.ConvertAll(static item => new GalleryItemRequest
    {
        itemId = item.itemData.playerItemId,
        itemData = item.itemData,
        itemPosition = item.itemPosition,
        itemRotation = item.itemRotation,
    });

    /// <summary>Converts a factor to the percentage that it adds: 1.1 gives 10.</summary>
    public static string FormatBonusPercentage(float multiplier) => ((multiplier - 1) * 100).ToString("G7");
}
