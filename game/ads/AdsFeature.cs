using Vantor.Ads;
using Vantor.Theatre;

namespace Vantor;

/// <summary>Plays that a player watches for a reward, plays between two screens, and the ticket that ends these.</summary>
public sealed class AdsFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Slot<OutsideServices>().Ads = new PaperTheatre();
        LastingSystems.Add<AdsManager>(world);
        LastingSystems.Add<InterstitialController>(world);
        LastingSystems.Add<BannerController>(world);
        CityMainPage.Add(world, CityEdge.Guests, 10, RemoveAdsOfferIcon.Build);
        ScenePages.Add(world, new(RemoveAdsOfferPopup.PageName, RemoveAdsOfferPopup.Build) { IsPopup = true });
    }
}
