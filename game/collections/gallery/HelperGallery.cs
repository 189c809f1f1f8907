using static Vantor.UI.UILoadingScreen;

namespace Vantor;

public static class HelperGallery
{
    /// <summary>What covers the way into a gallery and out of it.</summary>
    public static LoadingScreenType GetGalleryLoadingType(GalleryType galleryType) => LoadingScreenType.GATE_TRANSITION;
}
