namespace Vantor.UI;

/// <summary>The storage in the city, and as a page of its own: with a thousand items when there is no player.</summary>
public sealed class StorageFeature : IFeature
{
    public void AddTo(World world)
    {
        CityScreens.Add(world, "storage", static canvas => StorageBuildingMenu.Build(canvas).page);
        CityScreens.AddPopup(world, "delete material", static canvas => DeleteMaterialView.Build(canvas).uiPage);
        CityScreens.AddPopup(world, "inventory full", InventoryIsFull.Build);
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
        screen.Add<UIPagesController>(pages =>
        {
            pages.listenToGlobalEvents = true;
            pages.controlledPages = [menu.page];
        });
        popups.Add<UIPopupsController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = [delete.uiPage];
        });
        Open().Forget();

        static async Task Open()
        {
            await Wait.NextFrame();
            Send(new TriggerChangePage(StorageBuildingMenu.PageName));
        }
    }
}
