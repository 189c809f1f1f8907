namespace Vantor.RuntimeData;

/// <summary>The galleries that the game knows at the moment.</summary>
public class RuntimeGalleryData
{
    public List<GalleryData> othersGalleryData = [];

    /// <summary>The one that is shown.</summary>
    public GalleryData? selectedGallery;

    /// <summary>Asks for another player's galleries, and selects the first.</summary>
    public async Task<WebResult<OthersGalleryInfoResponse>> LoadOtherGalleryAsync(string playerId)
    {
        var answer = await GalleryRequests.GetOthersGalleryInfo(playerId, canFail: false);
        othersGalleryData = answer.Result?.galleryList ?? [];
        othersGalleryData.ForEach(static gallery => gallery.galleryType = GalleryType.Visit);
        selectedGallery = othersGalleryData.FirstOrDefault() ?? selectedGallery;
        return answer;
    }
}

public class RuntimeGalleryScriptable : RuntimeScriptable<RuntimeGalleryData>;
