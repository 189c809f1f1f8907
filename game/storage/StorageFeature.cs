namespace Vantor.UI;

/// <summary>The storage in the city.</summary>
public sealed class StorageFeature : IFeature
{
    public void AddTo(World world)
    {
        BuildingInteriors.Add(world, BuildingType.DEPOSIT, StorageBuildingMenu.Build);
        ScenePages.Add(world, new(DeleteMaterialView.PageName, static canvas => DeleteMaterialView.Build(canvas).uiPage) { IsPopup = true });
        ScenePages.Add(world, new(InventoryFullPopup.PageName,
            static canvas => InventoryFullPopup.Build(canvas, static () => HelperCity.GoToBuilding(BuildingType.DEPOSIT), CanGoToStorage)) { IsPopup = true });
    }

    /// <summary>
    /// Returns whether the player may be led to the storage now: from the city or the main page of another building, but not from a page within one.
    /// </summary>
    static bool CanGoToStorage()
    {
        var page = DataContainers.Get<RuntimePagesScriptable>().Data.currentPage;
        return page == CityPages.Main || World.Current.Scenes.Find<BaseBuildingMenu>() is { buildingType: not BuildingType.DEPOSIT } room
            && page == BuildingInteriors.GetPageName(room.buildingType);
    }
}
