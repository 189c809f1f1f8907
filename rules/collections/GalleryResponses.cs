namespace Vantor;

public class GalleryResponse : GameResponseBase
{
    public GalleryData? playerGallery;

    /// <summary>True if the server has moved the items of an older gallery to the new rooms.</summary>
    public bool migrated_1_12;
}

public class OthersGalleryInfoResponse : GameResponseBase
{
    public List<GalleryData> galleryList = [];
}
