namespace Vantor;

public class OthersGalleryInfoResponse : GameResponseBase
{
    public List<GalleryData> galleryList = [];
}
