using Vantor.RuntimeData;
using Vantor.Web;

namespace Vantor;

public class OthersGalleryInfoResponse : GameResponseBase
{
    public List<GalleryData> galleryList = [];
}
