using Vantor.Ads;
using Vantor.Theatre;

namespace Vantor;

/// <summary>Adds ads to the game: ads with a reward, ads between screens, and the purchase that removes the ads between screens.</summary>
public sealed class AdsFeature : IFeature
{
    public void AddTo(World world)
    {
        world.GetSingleton<PlatformServices>().Ads = new BuiltInAdService();
        PersistentSystems.RegisterSystem<AdsManager>(world);
        PersistentSystems.RegisterSystem<InterstitialController>(world);
        PersistentSystems.RegisterSystem<BannerController>(world);
        CityMainPage.AddButton(world, CityPageArea.LongTermOffers, positionInArea: 10, RemoveAdsOfferIcon.AddOfferButton);
        ScenePages.AddPage(world, new(RemoveAdsOfferPopup.PageName, RemoveAdsOfferPopup.Build) { IsPopup = true });
    }
}
