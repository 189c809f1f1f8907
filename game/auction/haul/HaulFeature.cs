namespace Vantor.UI;

/// <summary>Registers the pages of the haul: loading the car after an auction, and selling the other items.</summary>
public sealed class HaulFeature : IFeature
{
    public void AddTo(World world)
    {
        HaulCars.Register(world.Assets);
        Add(AuctionPages.Haul, HaulView.Build, hearsEvents: true);
        AddPopup(HaulConfirmation.PageName, HaulConfirmation.Build);
        AddPopup(HaulCarUpgradePopup.PageName, HaulCarUpgradePopup.Build);
        AddPopup(HaulCarIncreasedPopup.PageName, HaulCarIncreasedPopup.Build);
        AddPopup(HaulCarSlotsIAPView.PageName, HaulCarSlotsIAPView.Build);
        Add(AuctionPages.HaulChoice, HaulChoiceView.Build);
        var plan = world.Slot<PreloadScriptablesController.Plan>();
        plan.Endpoints.Add(new(new HaulShopLoad(), EndpointType.GetPlayerHaulShop, $"{BuildingType.HAULSHOP}"));
        plan.Dependencies.Add(new($"{GameFeature.HAUL}", EndpointType.GetPlayerHaulShop));

        void Add(string name, Func<SceneObject, UIBasePage> build, bool hearsEvents = false) =>
            ScenePages.Add(world, new(name, build) { Scene = AuctionPages.Scene, HearsEvents = hearsEvents });

        void AddPopup(string name, Func<SceneObject, UIBasePage> build) =>
            ScenePages.Add(world, new(name, build) { Scene = AuctionPages.Scene, IsPopup = true, KeepsTopBar = true });
    }
}
