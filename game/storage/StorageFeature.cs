namespace Vantor.UI;

/// <summary>The storage in the city, and as a page of its own: with a thousand items when there is no player.</summary>
public sealed class StorageFeature : IFeature
{
    public void AddTo(World world)
    {
        Interiors.Add(world, BuildingType.DEPOSIT, StorageBuildingMenu.Build);
        ScenePages.Add(world, new(DeleteMaterialView.PageName, static canvas => DeleteMaterialView.Build(canvas).uiPage) { IsPopup = true });
        ScenePages.Add(world, new(InventoryIsFull.PageName, InventoryIsFull.Build) { IsPopup = true, OtherScenes = [AuctionPages.Scene], OpensInRooms = true });
        world.Scenes.Register("storage", static _ => ShowAlone());
    }

    static void ShowAlone()
    {
        SampleInventory.Fill(1000, 1200);
        SampleInventory.FillMaterials();
        var screen = Canvas.Create("storage").Object;
        screen.Child("ground").Filling().Add<Shape>(static shape => shape.Style = Theme.CurtainNight);
        var menu = StorageBuildingMenu.Build(screen);
        var popups = Canvas.Create("storage popups", ScreenOrder.Popups).Object;
        var delete = DeleteMaterialView.Build(popups);
        popups.Add<UIPopupsController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = [delete.uiPage];
        });
        Interiors.Alone(menu).DoPageOpen();
    }
}
