namespace Vantor;

/// <summary>Registers the scenes, pages and popups of galleries: the player's own and those of other players.</summary>
public sealed class GalleryFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.AddSystem<CityVisitSelectSystem>(world);
        RoomRegistry.AddScene(world, GalleryPages.SceneName, GalleryRoomStyle.GetStyle(1).RoomLighting, GalleryScene.BuildScene);
        world.Scenes.Register($"Assets/Galleries/{GalleryData.GALLERY_SCENARIO_ID}", static _ => GalleryRoomScrollObjects.Build(new("gallery")));
        ScenePages.AddPage(world, new(BuildingPageRegistry.GetPageName(BuildingType.GALLERY), static canvas =>
        {
            var page = RoomRegistry.AddEntrancePage(canvas, GalleryPages.SceneName, "");
            // opens no page here, because the gallery's scene opens its first page itself when the rooms are loaded
            page.Object.Get<CustomUIPageAnotherScene>()!.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.None;
            page.Object.Add<LoadGalleryPlayer>();
            return page;
        }));
        Page(GalleryPages.OwnGallery, GalleryVisualizationMenu.BuildOwnGallery, keepsTopBar: true);
        Page(GalleryPages.VisitedGallery, GalleryVisualizationMenu.BuildVisitedGallery);
        Page(GalleryPages.PhotoMode, GalleryPhotoMenu.Build);
        Page(GalleryPages.RoomEditing, GalleryEditMenu.Build);
        Page(GalleryPages.RoomSkins, GallerySkinsPage.Build, keepsTopBar: true);
        ScenePages.AddPage(world,
            new(GalleryPages.LockedRoom, GalleryLockedRoomView.Build) { Scene = GalleryPages.SceneName, KeepsTopBar = true, IsCreatedWithScene = true });
        Page(GalleryPages.UnlockedRoom, GalleryRoomUnlocked.Build, keepsTopBar: true);
        Popup(GalleryPages.CancelPopup, BuildCancelConfirmation);
        Popup(GalleryPages.RoomFullPopup, static canvas => GalleryPageFactory.AddMessagePopup(canvas, GalleryPages.RoomFullPopup, "room_full", "inventory"));
        Popup(GalleryPages.ItemTooBigPopup, static canvas => GalleryPageFactory.AddMessagePopup(canvas, GalleryPages.ItemTooBigPopup, "too_big", "inventory"));
        Popup(GalleryPages.MigrationPopup, static canvas => GalleryPageFactory.AddMessagePopup(canvas, GalleryPages.MigrationPopup, "moved", "home"));
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().Endpoints
            .Add(new(DataContainers.Get<RuntimeGalleryScriptable>(), EndpointType.GetGallery, $"{BuildingType.GALLERY}"));

        void Page(string name, Func<SceneObject, UIBasePage> buildPage, bool keepsTopBar = false) =>
            ScenePages.AddPage(world, new(name, buildPage) { Scene = GalleryPages.SceneName, KeepsTopBar = keepsTopBar });

        void Popup(string name, Func<SceneObject, UIBasePage> buildPage) =>
            ScenePages.AddPage(world, new(name, buildPage) { Scene = GalleryPages.SceneName, IsPopup = true });
    }

    static UIPage BuildCancelConfirmation(SceneObject canvas) =>
        canvas.AddChild("cancel").FillParent().AddDialog(new(TextTables.Gallery, "cancel_title"), static panel =>
        {
            panel.AddEmblem(Icons.GetPortrait("gallery"), 150);
            panel.AddMessage(new LocalizedText(TextTables.Gallery, "cancel_text"));
            panel.AddRow(static row =>
            {
                row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Gallery, "cancel_yes"), static () =>
                {
                    GalleryPageFactory.ClosePopup();
                    World.Current.Scenes.Find<GalleryEditMenu>()?.ConfirmCancel();
                });
                row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Gallery, "cancel_no"), GalleryPageFactory.ClosePopup).PressOnEnter();
            });
        }, 560, GalleryPageFactory.ClosePopup).AsPage(GalleryPages.CancelPopup);
}
