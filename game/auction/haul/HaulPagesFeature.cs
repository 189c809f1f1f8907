namespace Vantor.UI;

/// <summary>Registers the pages that follow an auction: loading the won items on the car, and selling those that are left behind.</summary>
public sealed class HaulPagesFeature : IFeature
{
    public void AddTo(World world)
    {
        HaulCarAssets.RegisterCarModels(world.Assets);
        Add(AuctionPageNames.Haul, HaulView.Build, isCreatedWithScene: true);
        AddPopup(LeaveItemsBehindPopup.PageName, LeaveItemsBehindPopup.Build);
        AddPopup(HaulCarUpgradePopup.PageName, HaulCarUpgradePopup.Build);
        AddPopup(HaulCarIncreasedPopup.PageName, HaulCarIncreasedPopup.Build);
        AddPopup(HaulCarSlotsIAPView.PageName, HaulCarSlotsIAPView.Build);
        Add(AuctionPageNames.HaulChoice, HaulChoiceView.Build);
        var plan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();
        plan.PreloadConfigs.Add(new(new PlayerCarsLoader(), EndpointType.GetPlayerHaulShop, $"{BuildingType.HAULSHOP}"));
        plan.FeatureEndpointDependencies.Add(new($"{GameFeature.HAUL}", EndpointType.GetPlayerHaulShop));

        void Add(string name, Func<SceneObject, UIBasePage> build, bool isCreatedWithScene = false) =>
            ScenePages.AddPage(world, new(name, build) { SceneName = AuctionPageNames.SceneName, IsCreatedWithScene = isCreatedWithScene });

        void AddPopup(string name, Func<SceneObject, UIBasePage> build) =>
            ScenePages.AddPage(world, new(name, build) { SceneName = AuctionPageNames.SceneName, IsPopup = true, KeepsTopBar = true });
    }
}
