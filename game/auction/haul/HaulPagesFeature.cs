namespace Vantor.UI;

/// <summary>Registers the pages that follow an auction: loading the won items on the car, and selling those that are left behind.</summary>
public sealed class HaulPagesFeature : IFeature
{
    public void AddTo(World world)
    {
        HaulCarAssets.RegisterCarModels(world.Assets);

        AddPage(AuctionPageNames.Haul, HaulView.Build, isCreatedInAdvance: true);
        AddPopup(LeaveItemsBehindPopup.PageName, LeaveItemsBehindPopup.Build);
        AddPopup(HaulCarUpgradePopup.PageName, HaulCarUpgradePopup.Build);
        AddPopup(HaulCarIncreasedPopup.PageName, HaulCarIncreasedPopup.Build);
        AddPopup(HaulCarSlotsIAPView.PageName, HaulCarSlotsIAPView.Build);
        AddPage(AuctionPageNames.HaulChoice, HaulChoiceView.Build);
        LoadPlayerCarsInAdvance(world);

        void AddPage(string name, Func<SceneObject, UIBasePage> build, bool isCreatedInAdvance = false) =>
            ScenePages.AddPage(world, new(name, build) { SceneName = AuctionPageNames.AuctionSceneName, IsCreatedInAdvance = isCreatedInAdvance });

        void AddPopup(string name, Func<SceneObject, UIBasePage> build) =>
            ScenePages.AddPage(world, new(name, build) { SceneName = AuctionPageNames.AuctionSceneName, IsPopup = true, KeepsTopBar = true });
    }

    /// <summary>Lets the game load the data of the player's cars when it starts, and again when the won items are put on the car.</summary>
    static void LoadPlayerCarsInAdvance(World world)
    {
        var preloadPlan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();
        preloadPlan.DataToPreload.Add(new(new PlayerCarsLoader(), EndpointType.GetPlayerHaulShop, $"{BuildingType.HAULSHOP}"));
        preloadPlan.EndpointsNeededByFeatures.Add(new($"{GameFeature.HAUL}", EndpointType.GetPlayerHaulShop));
    }
}
