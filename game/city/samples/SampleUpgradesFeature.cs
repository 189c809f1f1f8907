namespace Vantor;

/// <summary>Buildings that rise, in the states that are worth a look.</summary>
public sealed class SampleUpgradesFeature : IFeature
{
    const string Storage = "deposit_path", Pawnshop = "pawnshop_path", Cottage = "rent_house_cottage_path";

    static SelectedSaveBuildingData Selected => Containers.Get<RuntimeSelectedSaveBuildingScriptable>().Data;

    static UpgradingBuildingData Upgrading => Containers.Get<RuntimeUpgradingBuildingScriptable>().Data;

    public void AddTo(World world)
    {
        Page("upgrade in small steps", Storage, static (player, _) => player.playerWallet.sc = 900);
        Page(CityPages.Upgrade, Pawnshop, Rich);
        Page("upgrade without materials", Pawnshop, static (player, building) =>
        {
            Rich(player, building);
            player.playerWallet.RemoveAllMaterials();
        });
        Page("upgrade with requirement", Cottage, static (_, building) => building.minorLevel = 5);
        Page("upgrade that runs", Pawnshop, static (player, building) =>
        {
            Rich(player, building);
            building.endDateTime = GameTimeController.GetServerCurrentTime().AddMinutes(14);
            Containers.Get<RuntimeAdsStateScriptable>().Data.hasRewardedAdAvailable = true;
        });
        Page("upgrade that has ended", Pawnshop, static (player, building) =>
        {
            Rich(player, building);
            building.endDateTime = GameTimeController.GetServerCurrentTime().AddMinutes(-1);
        });
        Page("highest level", Pawnshop, static (_, building) => (building.level, building.minorLevel) = (5, 0));
        SamplePage.Register(world, CityPages.UpgradeCompleted, Pawnshop, BuildingStatus.NORMAL, static () =>
        {
            Upgrading.SetSelectedSaveBuilding(Selected.buildingSaveData);
            Send(new TriggerOpenPopup(CityPages.UpgradeCompleted));
        }, static (_, building) => building.level = 2);

        void Page(string name, string path, Action<PlayerData, BuildingSaveData> prepare) => SamplePage.Register(world, name, path, BuildingStatus.NORMAL, Open, prepare);
    }

    static void Open()
    {
        Upgrading.SetSelectedSaveBuilding(Selected.buildingSaveData);
        Send(new TriggerChangePage(CityPages.BuildingUpgrade));
        Send(new TriggerOpenPopup(CityPages.Upgrade));
    }

    static void Rich(PlayerData player, BuildingSaveData building)
    {
        building.minorLevel = 4;
        player.playerStatus.level = 20;
        player.playerWallet.sc = 50_000;
        player.playerWallet.hc = 300;
        player.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 40);
    }
}
