namespace Vantor.UI;

/// <summary>The storage in the city.</summary>
public sealed class StorageFeature : IFeature
{
    public void AddTo(World world)
    {
        Interiors.Add(world, BuildingType.DEPOSIT, StorageBuildingMenu.Build);
        ScenePages.Add(world, new(DeleteMaterialView.PageName, static canvas => DeleteMaterialView.Build(canvas).uiPage) { IsPopup = true });
        ScenePages.Add(world, new(InventoryIsFull.PageName, InventoryIsFull.Build) { IsPopup = true, OtherScenes = [AuctionPages.Scene], OpensInRooms = true });
    }
}
