namespace Vantor;

/// <summary>Plays between two screens, and the ticket that ends them.</summary>
public sealed class IntervalsFeature : IFeature
{
    public void AddTo(World world)
    {
        LastingSystems.Add<InterstitialController>(world);
        LastingSystems.Add<BannerController>(world);
        CityMainPage.Add(world, CityEdge.Guests, 10, RemoveAdsOfferIcon.Build);
        ScenePages.Add(world, new(RemoveAdsOfferPopup.PageName, RemoveAdsOfferPopup.Build) { IsPopup = true });
    }
}
