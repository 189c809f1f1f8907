namespace Vantor;

public class GalleryResponse : GameResponseBase
{
    public GalleryData? playerGallery;

    /// <summary>The server has brought an older gallery into its new rooms.</summary>
    public bool migrated_1_12;
}

public class OthersGalleryInfoResponse : GameResponseBase
{
    public List<GalleryData> galleryList = [];
}
