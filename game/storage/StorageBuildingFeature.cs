namespace Vantor.UI;

/// <summary>Adds the storage building's page and the popups for a full storage and for throwing materials away.</summary>
public sealed class StorageBuildingFeature : IFeature
{
    public void AddTo(World world)
    {
        BuildingPageRegistry.RegisterMenuPage(world, BuildingType.DEPOSIT, StorageBuildingMenu.Build, isCoveredWhileLoading: false);
        ScenePages.AddPage(world, new(DeleteMaterialView.PageName, static canvas => DeleteMaterialView.Build(canvas).uiPage) { IsPopup = true });
        ScenePages.AddPage(world, new(InventoryFullPopup.PageName, BuildStorageFullPopup) { IsPopup = true });
    }

    static UIPage BuildStorageFullPopup(SceneObject canvas) =>
        InventoryFullPopup.Build(canvas, openStorage: static () => HelperCity.GoToBuilding(BuildingType.DEPOSIT), canOpenStorage: CanGoToStorage);

    /// <summary>
    /// Returns whether the popup for a full storage may show a button that leads to the storage. This is possible in the city and on the main page of each
    /// building except the storage itself.
    /// </summary>
    static bool CanGoToStorage()
    {
        var page = GameData.Pages.currentPage;
        if (page == CityPages.Main)
            return true;

        var openBuilding = World.Current.Scenes.Find<BaseBuildingMenu>();
        if (openBuilding is null or { buildingType: BuildingType.DEPOSIT })
            return false;

        return page == BuildingPageRegistry.GetPageName(openBuilding.buildingType);
    }
}
