using Vantor.Ads;
using Vantor.Theatre;

namespace Vantor;

/// <summary>Adds ads to the game: those that players watch for a reward, those between screens, and the purchase that removes the latter.</summary>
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
